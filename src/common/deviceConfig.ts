/** Whether this build runs on the maker's own device, where an order is paid by a code that a phone scans. */
export const DEVICE_TYPE_QUORVEL: boolean = false
