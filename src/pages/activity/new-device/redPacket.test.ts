import { expect, it } from 'vitest'
import type { NewDeviceOrder } from '@/api/newDevice'
import { stepsOf } from './redPacket'

const order = (given: Partial<NewDeviceOrder>): NewDeviceOrder => ({
  Photo: '',
  Name: '王秀英',
  NameRemark: '',
  Mobile: '',
  IsReturn: 0,
  IsMachine: 0,
  UploadDataNum: 0,
  IsReward: 0,
  RewardPrice: 0,
  ...given,
})
const done = (given: Partial<NewDeviceOrder>) => stepsOf(order(given))?.map(({ isDone }) => Number(isDone))

it.each([
  [{}, [1, 0, 0, 0]],
  [{ IsMachine: 1, UploadDataNum: 9 }, [1, 1, 0, 0]],
  [{ IsReturn: 1, IsMachine: 1, UploadDataNum: 10 }, [1, 1, 1, 0]],
  [{ IsReturn: 2, IsMachine: 1, UploadDataNum: 15, IsReward: 1 }, [1, 1, 1, 1]],
  [{ IsReturn: 2, IsMachine: 1, UploadDataNum: 15 }, undefined],
])('an order with %o has come to %o', (given, steps) => {
  expect(done(given)).toEqual(steps)
})

it('counts no more readings than are needed', () => {
  expect(stepsOf(order({ UploadDataNum: 15 }))?.[2]?.text).toBe('上传数据\n10/10')
})
