/** The operator that publishes this build. */
export const tenant = {
  appid: '',
  pmid: import.meta.env.VITE_TENANT_ID || '12',
  name: import.meta.env.VITE_APP_NAME || 'Veloria',
}
