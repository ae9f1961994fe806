import { definePages } from '@/stack/pages'

export default definePages(import.meta.glob('./**/[a-z]*.vue'), `
  index/index release/index release/set release/getRed release/historyInfo release/myRelease
  release/reportForm release/shareRed circle/index circle/details circle/comment circle/release
  details/index details/preview territory/index territory/rule user/index user/aboutMe user/details
  user/myProject user/setInfo sign/index share/index
`)
