import type { Call } from './calls'
import { type FamilyOptions, mainEnvelope, shopEnvelope } from './family'
import { refusalCode, refuse } from './refuse'

/** The server families at the addresses of `.env.development`. */
export const families = {
  /** The main API. */
  main: { name: 'main', base: '/local/appzeph/api', envelope: mainEnvelope(200) },
  /** The new API, which is the version-2 API too. */
  newApi: { name: 'newApi', base: '/local/api/api', envelope: mainEnvelope(0) },
  /** Knowledge articles. */
  website: { name: 'website', base: '/local/ZEPH/api', envelope: mainEnvelope(200) },
  shop: { name: 'shop', base: '/local/shop/api', envelope: shopEnvelope },
  /** The JSON files below the shop server's root. */
  shopFiles: { name: 'shopFiles', base: '/local/shop', envelope: shopEnvelope },
  store: { name: 'store', base: '/local/store/api', envelope: shopEnvelope, check: needsAdminUserId },
} satisfies Record<string, FamilyOptions>

/** Whose address this is: a family, or a plain service such as /local/update. */
export function familyAt(address: string): Pick<FamilyOptions, 'name' | 'base'> & Partial<FamilyOptions> {
  const family = Object.values(families).find(({ base }) => address.startsWith(`${base}/`))
  if (family) return family
  const name = address.split('/')[2] ?? ''
  return { name, base: `/local/${name}` }
}

function needsAdminUserId({ headers }: Call) {
  if (!Number(headers.get('adminUserId'))) refuse(refusalCode.refused, '缺少咨询师信息')
}
