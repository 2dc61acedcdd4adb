/*
 * Answers with a user's grade and growth value, the table of grades, and what an amount costs at
 * the user's grade. Discounts are counted in tenths and reported as 0 for grades without
 * membership.
 */
import { growthValueEndpoints } from '@/api/growthValue'
import type { LocalServers } from '../core/localServers'
import { gradeOf, grades, growthOf } from '../product/grades'
import { yuan } from '../product/products'

/** The shop's levels and what they are worth. */
export default function growthValue({ shop }: LocalServers) {
  shop.onGet(growthValueEndpoints.GetGrowthValue, (_, user) => {
    const { id, name } = gradeOf(user)
    return [
      {
        Name: user.name,
        Username: `tangyou_${user.shopUserId}`,
        MembGradeId: id,
        GradeName: name,
        ImgUrl: user.avatar,
        AvailablePoints: growthOf(user).value,
      },
    ]
  })
  shop.anyone.onGet(growthValueEndpoints.GetMemberGradeList, () =>
    grades.map(({ id, name, from, isMember, tenths, pointsMultiple }) => ({
      ID: id,
      GradeName: name,
      MinPoints: from,
      Discount: isMember ? tenths : 0,
      IntegralMultiple: pointsMultiple,
    })),
  )
  // `tenths` is the share that remains to be paid, so a total of 200 at 9 tenths comes to 180. The
  // total may arrive as text, hence the `Number`.
  shop.onGet(growthValueEndpoints.GetProductGradeDiscount, ({ totalPrice }, user) => {
    const { name, tenths, pointsMultiple, isMember } = gradeOf(user)
    return {
      DiscountPrice: yuan((Number(totalPrice) * tenths) / 10),
      Discount: isMember ? tenths : 0,
      IntegralMultiple: pointsMultiple,
      GradeName: isMember ? name : '',
    }
  })
}
