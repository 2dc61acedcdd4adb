/** Names under which the servers' records carry a password, a verification code, a token or the number of an identity card. */
const secretName = /pwd|password|token|authorization|cookie|idcard|^(phone|sms)?code$|^(old|change)$/i
/** Fields by which an application, a profile or a bank account is known: nothing of such a record is for a log. */
const personalFields = [
  'DoctorName',
  'zxsmc',
  'diabetesType',
  'complication',
  'bankAccountNumber',
  'BankAccountNumber',
  'accountNumber',
  'accountBank',
  'taxNumber',
]
/** A picture as text would fill the log, and the line to a server that has just failed. */
const longestText = 1_000

/**
 * JSON text for a log, without secrets at any depth. `envelope` is the part of the value whose `code` says how the server
 * answered and stays.
 */
export function logText(value: unknown, envelope?: unknown): string {
  return JSON.stringify(value, function (this: object, name: string, member: unknown) {
    const isResultCode = name === 'code' && this === envelope
    const isNameOnCard = name === 'name' && 'idcard' in this
    if (typeof member === 'object' && member && personalFields.some((field) => field in member)) return '…'
    if ((secretName.test(name) && !isResultCode) || isNameOnCard) return undefined
    return typeof member === 'string' && member.length > longestText ? `${member.slice(0, longestText)}…` : member
  })
}

/** An address for a log, without the secrets of its query. */
export function logAddress(address: string): string {
  return address.replace(/([?&])([^=&]+)=[^&]*/g, (pair, mark: string, name: string) =>
    secretName.test(name) ? `${mark}${name}=` : pair,
  )
}
