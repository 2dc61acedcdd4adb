import { toString as drawCode } from 'qrcode'
import { doctorDayEndpoints } from '@/api/doctorDay'
import type { LocalServers } from '../core/localServers'
import { readingsOf } from '../glucose/data'

/** A counselor's greeting on the doctors' day. */
export default function doctorDay({ main, store, app, world }: LocalServers) {
  main.counselors.onGet(doctorDayEndpoints.Getpatients, ({ size }, counselor) =>
    world.users
      .patientsOf(counselor)
      .slice(0, Number(size))
      .map((patient) => {
        const readings = readingsOf(patient)
        const onTarget = readings.filter(({ xtgd }) => xtgd === 'NORMAL')
        return {
          img: patient.avatar,
          name: patient.name,
          manageDay: world.random('manageDay', patient.id).whole(30, 700),
          sugarRatio: readings.length ? onTarget.length / readings.length : 0,
        }
      }),
  )

  store.counselors.onGet(doctorDayEndpoints.GetQrCodeProgram, (_, { id }) => ({
    ProQRCode: `/local/invitation/${id}.svg`,
  }))
  app.get('/local/invitation/:name', async (context) =>
    context.body(await drawCode(`sample invitation ${context.req.param('name')}`, { type: 'svg', width: 240 }), 200, {
      'Content-Type': 'image/svg+xml',
    }),
  )
}
