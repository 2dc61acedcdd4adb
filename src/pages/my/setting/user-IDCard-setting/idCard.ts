/** Area, birthday, serial number and check character of an identity card. Only the server checks the last one. */
const idCardNumber = /^([1-6][1-9]|50)\d{4}(18|19|20)\d{2}(0[1-9]|1[0-2])([0-2][1-9]|[123]0|31)\d{3}[\dXx]$/

/** What is wrong with a number, in words for the user. */
export function idCardFault(number: string): string | undefined {
  if (!number) return '请输入身份证号'
  return idCardNumber.test(number) ? undefined : '身份证号格式不正确'
}

/** 440***********0011 */
export function maskIdCard(number: string): string {
  return [...number].map((character, index) => (index >= 3 && index < number.length - 4 ? '*' : character)).join('')
}
