import { definePages } from '@/stack/pages'

/** For those who build the client; a phone package has none of it. */
export default definePages(__PHONE__ ? {} : import.meta.glob('./**/[a-z]*.vue'), 'blocks')
