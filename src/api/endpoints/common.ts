export const commonEndpoints = {
  getCo_Sid: '/api/sid',
  postCo_Restrict: '/platform/platform/login-restrict',
  getCo_DefaultConfig: '/platform/platform/default-config',
  getCo_Agreement: '/platform/platform/get-agreement',
  postCo_Feedback: '/user/feedback/feedback',
} as const
