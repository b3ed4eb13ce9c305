import { sizeOf, textSizeOf } from '@/utils/spacing'
import type { NewPersonValue, TextName } from './value'

export const textStyle = (value: NewPersonValue, name: TextName) => ({
  color: value[`${name}Color`],
  fontSize: textSizeOf(value[`${name}Size`]),
  lineHeight: sizeOf(value[`${name}Height`]),
})
