/** In lower-case hexadecimal digits. Passwords leave the phone in no other form. */
export { md5 as hex_md5 } from 'js-md5'
