/** The user backed out: of a choice, a file dialog, the scanner, a payment. Nothing failed and nothing happened. */
export class Cancelled extends Error {
  override readonly name = 'Cancelled'

  constructor(message = '已取消') {
    super(message)
  }
}
