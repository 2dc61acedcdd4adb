import { endpoint } from '@/common/endpoint'
import { envConfig } from '@/common/envConfig'
import { numbers, rowOf, rowsOf, texts } from './answers'
import type { Yuan } from './priceUtil'

/** A user's level in the shop. */
export interface MemberGrowth {
  Name: string
  Username: string
  /** `ID` of the user's level. */
  MembGradeId: number
  GradeName: string
  ImgUrl: string
  /** The growth value. */
  AvailablePoints: number
}

/** One level; the list begins with the lowest, and ids rise with the levels. */
export interface MemberGrade {
  ID: number
  GradeName: string
  /** The growth value that a user needs for this level. */
  MinPoints: number
  /** What is still paid, in tenths of the price; 0 for no discount. */
  Discount: number
  /** By how much the points for a purchase are multiplied. */
  IntegralMultiple: number
}

/** What a member pays for one piece. */
export interface GradeDiscount {
  DiscountPrice: Yuan
  /** 0: there is no price for members. */
  Discount: number
  IntegralMultiple: number
  GradeName: string
}

export const growthValueEndpoints = {
  /** Only the first record counts. */
  GetGrowthValue: endpoint.getShop<void, MemberGrowth[]>('/APIGrowthValue/GetGrowthValue', (answer) =>
    rowsOf(answer).map((row) => ({
      ...texts(row, 'Name', 'Username', 'GradeName', 'ImgUrl'),
      ...numbers(row, 'MembGradeId', 'AvailablePoints'),
    })),
  ),
  GetMemberGradeList: endpoint.getShop<void, MemberGrade[]>('/APIGrowthValue/GetMemberGradeList', (answer) =>
    rowsOf(answer).map((row) => ({
      ...texts(row, 'GradeName'),
      ...numbers(row, 'ID', 'MinPoints', 'Discount', 'IntegralMultiple'),
    })),
  ),
  GetProductGradeDiscount: endpoint.getShop<{ proId: number; totalPrice: Yuan }, GradeDiscount>(
    '/APIProductDetails/GetProductGradeDiscount',
    (answer) => {
      const row = rowOf(answer)
      return { ...texts(row, 'DiscountPrice', 'GradeName'), ...numbers(row, 'Discount', 'IntegralMultiple') }
    },
  ),

  /** Full address of a static file: the pictures of the levels by name. */
  MemberLevelImages: `${envConfig.staticFilesUrl}/app/member_level/memberLevelImages.json`,
}
