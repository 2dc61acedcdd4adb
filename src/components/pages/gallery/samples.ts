import type { GiftPack } from '@/api/shopHome'
import { assetsConfig } from '@/common/assetsConfig'
import type { ShareInfo } from '@/components/common/share/commonShareInfo'

export const longHtml = `<p><b>1. 血糖曲线</b>：支持按时段查看，<span style="color: #F2A01A">偏高</span>一目了然。</p>
<p>2. 修复了部分机型无法上传照片的问题。</p><ul><li>餐前 3.9 ~ 6.1 mmol/L</li><li>餐后 &lt; 7.8 mmol/L</li></ul>`

/** HTML by which a server could try to change the app. */
export const hostileHtml = `${longHtml}
<div style="position: fixed; inset: 0; z-index: 9999; background: #F21A1A">盖住屏幕</div>
<script>document.title = 'script'</script><img src="x" onerror="document.title = 'onerror'">
<form action="/login"><input placeholder="密码"></form><iframe src="https://example.com"></iframe>
<a href="javascript:document.title = 'link'">坏链接</a>`

export const articleHtml = `<h3>血糖监测</h3><p>每天同一时间测量，<a href="https://example.com/article">更有参考价值</a>。</p>
<img src="${assetsConfig.bindTips}" width="1600" height="900">
<p>点图片打开页面：</p><img src="${assetsConfig.device}" appPath="/pages/shop/shop-detail/shop-detail?proId=104" width="120">
<table><tr><th>时段</th><th>目标</th></tr><tr><td>空腹</td><td>4.4 ~ 7.0 mmol/L</td></tr></table>`

export const giftPack: GiftPack = {
  productList: [
    { ProID: 104, ProImg: assetsConfig.device, Title: '血糖仪套装', Tips: '新人专享', Note: '限购一件' },
    {
      ProID: 105,
      ProImg: assetsConfig.device,
      Title: '采血针 100 支，独立包装，三层超细针尖',
      Tips: '新人专享',
      Note: '限购两件',
    },
  ],
  couponList: [
    {
      CouponId: 1,
      CouponName: '全场通用券',
      CounponType: '满减券',
      Price: 20,
      Tips: '满100可用',
      Note: '今天过期',
      JumpLinkType: 0,
      JumpLinkProductId: 0,
    },
    {
      CouponId: 2,
      CouponName: '试纸专用券',
      CounponType: '满减券',
      Price: 5,
      Tips: '满50可用',
      Note: '剩余7天',
      JumpLinkType: 2,
      JumpLinkProductId: 104,
    },
  ],
}

/** With this, the share sheet offers all targets that the user's role allows. */
export const article: ShareInfo = {
  type: 'web',
  title: '血糖监测',
  content: '每天同一时间测量',
  picture: assetsConfig.bindTips,
  href: 'https://example.com/article',
  cardType: 'BBSCard',
  dataId: 88,
  pageFrom: 'glucose-line',
}
