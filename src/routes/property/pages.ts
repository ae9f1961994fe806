import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  property/index butler/index estate/index order/index order/confirm order/details estate/bind
  estate/community estate/room repair/index repair/details person/index person/person
`)
