import { setting } from './setting'

/** The operator that publishes this build. */
export const tenant = {
  appid: '',
  pmid: setting('TENANT_ID', '12'),
  name: setting('APP_NAME', 'Veloria'),
}
