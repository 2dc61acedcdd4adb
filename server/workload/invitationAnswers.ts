/*
 * Keeps a code version and an SMS setting for each counselor, and draws the invitation code as an
 * SVG. The store answer holds only a path; the picture is drawn when that path is requested, from
 * the name in it alone.
 */
import { toString as drawCode } from 'qrcode'
import { counselorWorkEndpoints } from '@/api/workload'
import type { LocalServers } from '../core/localServers'
import { perOwner } from '../world/collections'
import type { Counselor } from '../world/users'

/**
 * `perOwner` hands out the same object each time, so the handlers can change its fields in place.
 */
const invitationOf = perOwner((_: Counselor) => ({ version: 1, tellsBySms: true }))

/** The code by which patients join a counselor. */
export default function invitation({ newApi, store, app }: LocalServers) {
  const { GetQrCodeProgram, getConsultantMessageSmsSubScancodeStatus, setConsultantMessageSmsSubScancodeStatus } =
    counselorWorkEndpoints
  store.counselors.onGet(GetQrCodeProgram, ({ isFreshen }, counselor) => {
    const invitation = invitationOf(counselor)
    // A new version changes the path and with it the text in the code: "20001-1.svg" becomes
    // "20001-2.svg".
    if (isFreshen === '1') invitation.version++
    return { ProQRCode: `/local/invitation/${counselor.id}-${invitation.version}.svg` }
  })
  app.get('/local/invitation/:name', async (context) =>
    context.body(await drawCode(`sample invitation ${context.req.param('name')}`, { type: 'svg', width: 860 }), 200, {
      'Content-Type': 'image/svg+xml',
    }),
  )

  newApi.counselors.onGet(
    getConsultantMessageSmsSubScancodeStatus,
    (_, counselor) => invitationOf(counselor).tellsBySms,
  )
  newApi.counselors.on(setConsultantMessageSmsSubScancodeStatus, ({ status }, counselor) => {
    invitationOf(counselor).tellsBySms = status
  })
}
