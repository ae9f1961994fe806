/*
 * Defines the movie pages from their paths and Vue files.
 */
import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index index/details seat/index seat/lock seat/order order/order order/icome
`)
