import { halfWidth } from '@/common/typedNumber'

/** Attributes for a field that takes a phone number or a code: `<van-field v-bind="digitsOnly" v-model="code" />`. */
export const digitsOnly = {
  type: 'tel',
  inputmode: 'numeric',
  formatter: (text: string) => halfWidth(text).replace(/\D/g, ''),
} as const
