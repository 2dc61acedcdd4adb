/*
 * Adds a sample counselor with a large panel of patients, for trying out lists, groups and paging.
 * The counselor is offered under the name busyCounselor, and addPanel receives the function that
 * creates the patients with their meters, their days of silence and a few chats.
 */
import { md5 } from '../core/md5'
import { chatsOf } from '../hub/chats'
import { messageType } from '../hub/messageType'
import { metersOf, sampleMeters } from '../glucoseMeter/data'
import type { Random } from '../world/random'
import { samplePassword } from '../world/sampleAccounts'
import { somePatient } from '../world/samplePeople'
import type { Counselor } from '../world/users'
import type { World } from '../world/world'

/**
 * Merges the new name into the shared interface, so that the type checker knows busyCounselor as a
 * sample account.
 */
declare module '../world/sampleAccounts' {
  interface SampleAccounts {
    busyCounselor: Counselor
  }
}

const panelSize = 1_200
const questions = [
  '今天空腹有点高，要不要加药？',
  '下次复诊是什么时候？',
  '晚饭后散步了四十分钟，血糖降下来了。',
  '试纸快用完了，在哪里买？',
]

export default function people(world: World) {
  const { users } = world
  // Borrows the hospital of the sample counselor, which therefore has to exist before this runs.
  const { hospitalId, hospital, province, city } = users.sample('counselor')
  const counselor = users.addCounselor({
    name: '沈清和',
    sex: '女',
    birthDate: '1979-03-09',
    position: '主任医师',
    phone: '13800001200',
    passwordDigest: md5(samplePassword),
    hospitalId,
    hospital,
    province,
    city,
  })
  users.offer('busyCounselor', counselor, `a counselor with ${panelSize} patients in groups, and a team`)
  users.addPanel(counselor, panelSize, () => addPatients(world, counselor))
}

function addPatients(world: World, counselor: Counselor) {
  // One stream serves every draw in the loop, so one draw more or less changes all patients after
  // it.
  const random = world.random('panel')
  const meters = metersOf(world)
  const chats = chatsOf(world)
  for (let index = 0; index < panelSize; index++) {
    // The index makes each phone number unique: 7 gives 13910000007.
    const patient = world.users.addPatient({
      ...somePatient(random, world.now()),
      phone: `1391${String(index).padStart(7, '0')}`,
      counselorId: counselor.id,
      daysWithoutReading: someSilence(random),
    })
    meters.push(...sampleMeters(patient))
    // About 18 of the 1200 patients write a message.
    if (random.chance(0.015)) {
      const content = { Type: messageType.text, Content: random.pick(questions) }
      chats.add(chats.between(patient.id, counselor.id), patient, content)
    }
  }
}

/** For how many days somebody has not measured. Most people do; some have stopped, and a few have never begun. */
function someSilence(random: Random): number {
  // Each chance applies to those left over by the one before: 45% give 0 days, 27.5% give 1 to 6,
  // about 23.4% give 7 to 80, and the remaining 4.1%, some 50 patients, give 365.
  if (random.chance(0.45)) return 0
  if (random.chance(0.5)) return random.whole(1, 6)
  return random.chance(0.85) ? random.whole(7, 80) : 365
}
