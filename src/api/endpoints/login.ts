export const loginEndpoints = {
  postLo_LoginTwo: '/auth/we-login',
  postLo_Login: '/api/login',
  postLo_Code: '/api/bind-invite-code',
  postLo_CodeInfo: '/api/invite-code-info',
  postLo_wxCode: '/user/user/bind-official',
  postLo_wxH5SaveCode: '/api/h5/binding-official',
  getLo_logout: '/api/logout',
  getLo_changeMobile: '/user/user/change-mobile',
  getLo_writtenOff: '/user/user/written-off',
  getLo_writtenAgreement: '/platform/platform/written-agreement',
} as const
