import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import { codes, numbers, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'

/** A patient's purchase of the new meter, which earns the counselor a red packet. */
export interface NewDeviceOrder {
  /** Address of the buyer's head picture. */
  Photo: string
  Name: string
  NameRemark: string
  Mobile: string
  /** 0 or 1: the order counts; else the meter was given back. */
  IsReturn: number
  /** 1: the buyer has bound the meter. */
  IsMachine: number
  UploadDataNum: number
  /** 1: the red packet is paid. */
  IsReward: number
  RewardPrice: Yuan
}

export const newDevice = {
  /** `pageIndex` is from 1. */
  GetOrderActivity: endpoint.getStore<{ pageIndex: number; pageSize: number }, NewDeviceOrder[]>(
    '/Order/GetOrderActivity',
    (answer) =>
      rowsOf(answer).map((row) => ({
        ...texts(row, 'Photo', 'Name', 'NameRemark', 'Mobile', 'RewardPrice'),
        ...codes(row, 'IsMachine', 'IsReward'),
        ...numbers(row, 'IsReturn', 'UploadDataNum'), // a missing `IsReturn` is 0: the order counts
      })),
  ),
  /** The file with the pictures of the activity. */
  ActivityImages: `${envConfig.activityImageUrl}activity/new-device/activityImages.json`,
}
