/*
 * Fills `Users` with the people of the sample world: five fixed accounts, then one random
 * counselor for each hospital, then 84 patients of the first counselor. The order of the calls
 * matters. Each added person takes the next id and each random one draws from the shared `random`,
 * so somebody inserted in the middle changes the ids, and often the data, of those who follow.
 */
import { md5 } from '../core/md5'
import { provinces } from './provinces'
import type { Random } from './random'
import { sampleAccounts, samplePassword } from './sampleAccounts'
import { dayText, daysBefore } from './times'
import type { Counselor, Given, Patient, Users } from './users'

/** The ready accounts, some more counselors, and the patients of the first one. */
export function addSamplePeople(users: Users, random: Random, today: Date) {
  // The five ready accounts share this digest; the random people below get none.
  const passwordDigest = md5(samplePassword)
  const { newUser, patient, patientWithoutPhone, counselor, counselorUnderReview } = sampleAccounts

  // She is added first because the patients need her id. Without a `review` here she gets the
  // default state 2, approved.
  const lin = users.addCounselor({
    ...hospitals[0],
    name: '林佳慧',
    sex: '女',
    birthDate: '1982-06-18',
    position: '副主任医师',
    phone: counselor.login,
    passwordDigest,
  })
  // State 1 makes `Users.add` count him among the newcomers, so `isNew` holds and he has no
  // workload of his own.
  const zhou = users.addCounselor({
    ...hospitals[1],
    name: '周文涛',
    sex: '男',
    birthDate: '1990-11-02',
    phone: counselorUnderReview.login,
    passwordDigest,
    review: { state: 1, remark: '', msg: '审核中' },
  })
  // The diagnosis is counted back from today, so the illness has lasted about six years whenever
  // the servers start.
  const chen = users.addPatient({
    name: '陈建国',
    sex: '男',
    birthDate: '1961-04-12',
    province: '广东省',
    city: '广州市',
    diabetesType: '2型',
    diabetesDate: dayText(daysBefore(today, 2300)),
    heightCm: 171,
    weightKg: 72,
    complications: ['高血压', '糖尿病肾病'],
    phone: patient.login,
    passwordDigest,
    counselorId: lin.id,
  })
  // No phone is given, so it stays empty and `byLogin` finds this patient by account name only.
  const phoneless = users.addPatient({
    ...somePatient(random, today),
    accountName: patientWithoutPhone.login,
    passwordDigest,
    counselorId: lin.id,
  })
  // The missing diabetes type is what makes this patient new for `isNew`.
  const unknown = users.addPatient({ name: '糖友0001', phone: newUser.login, passwordDigest })

  users.offer('newUser', unknown, newUser.about)
  users.offer('patient', chen, patient.about)
  users.offer('patientWithoutPhone', phoneless, patientWithoutPhone.about)
  users.offer('counselor', lin, counselor.about)
  users.offer('counselorUnderReview', zhou, counselorUnderReview.about)

  // The number comes from the count of users at the moment of the call: with five users it is
  // 13900000005. It stays unique as long as somebody is added after each call.
  const nextPhone = () => `1390000${String(users.all.length).padStart(4, '0')}`
  // The counselor at the first hospital joins the ready counselor's team, since `teamOf` goes by
  // `hospitalId`.
  for (const hospital of hospitals) users.addCounselor({ ...someCounselor(random), ...hospital, phone: nextPhone() })
  for (let count = 0; count < 84; count++) {
    users.addPatient({ ...somePatient(random, today), phone: nextPhone(), counselorId: lin.id })
  }
}

function someCounselor(random: Random): Given<Counselor> {
  const sex = random.pick(sexes)
  return {
    name: personName(random, sex),
    sex,
    birthDate: `${random.whole(1968, 1992)}-05-20`,
    position: random.pick(['主任医师', '主治医师', '护士长']),
  }
}

/**
 * The sex is drawn first because name and height depend on it. Repeated items in a list weigh the
 * choice: type 2 fills four of six places. The caller adds phone, login and counselor.
 */
export function somePatient(random: Random, today: Date): Given<Patient> {
  const sex = random.pick(sexes)
  const province = random.pick(provinces)
  // Drawn from the chosen province, so that the two always fit together.
  const [city] = random.pick(province.cities)
  return {
    name: personName(random, sex),
    sex,
    province: province.name,
    city,
    birthDate: dayText(daysBefore(today, random.whole(26 * 365, 82 * 365))),
    diabetesType: random.pick(['2型', '2型', '2型', '2型', '1型', '预防']),
    diabetesDate: dayText(daysBefore(today, random.whole(60, 20 * 365))),
    heightCm: sex === '男' ? random.whole(163, 183) : random.whole(151, 170),
    weightKg: random.whole(48, 88),
    complications: [
      random.pick(['无以往病史', '无以往病史', '高血压', '脂肪肝', '冠心病', '糖尿病视网膜病变', '高尿酸血症']),
    ],
  }
}

function personName(random: Random, sex: '男' | '女'): string {
  return random.pick(familyNames) + random.pick(givenNames[sex])
}

const sexes = ['男', '女'] as const
/**
 * The spread splits the text into single characters, so a family name of two characters cannot be
 * added here.
 */
const familyNames = [...'王李张刘陈杨黄赵吴周徐孙马朱胡郭何高林罗郑梁谢宋唐许韩冯邓曹彭曾肖田董潘袁蔡蒋余']
const givenNames = {
  男: [
    '建国',
    '志强',
    '国华',
    '明辉',
    '伟',
    '军',
    '永福',
    '德胜',
    '俊杰',
    '浩然',
    '海涛',
    '文斌',
    '少华',
    '振宇',
    '家豪',
    '长林',
  ],
  女: [
    '秀英',
    '桂兰',
    '丽华',
    '淑珍',
    '敏',
    '静',
    '玉梅',
    '晓燕',
    '雪',
    '美玲',
    '春梅',
    '雅琴',
    '佩芳',
    '思琪',
    '慧敏',
    '月娥',
  ],
}

/**
 * The first two entries are also the hospitals of the ready counselors, so their places matter.
 */
const hospitals = [
  { hospitalId: 11, hospital: '广州市榕江医院', province: '广东省', city: '广州市' },
  { hospitalId: 12, hospital: '深圳市海桐医院', province: '广东省', city: '深圳市' },
  { hospitalId: 13, hospital: '成都市蓉西糖尿病医院', province: '四川省', city: '成都市' },
  { hospitalId: 14, hospital: '杭州市江滨医院', province: '浙江省', city: '杭州市' },
  { hospitalId: 15, hospital: '北京市槐安内分泌医院', province: '北京市', city: '北京市' },
] as const
