import type { Permissions } from '../permissions'
import { onDevelopmentMachine, simulatedPhone } from '../simulated'

const prompts = () => import('./permissionPrompts')

async function request(permission: string): Promise<number> {
  // A browser shows its own prompts for location and camera, and can't place calls.
  if (!onDevelopmentMachine()) return permission === 'android.permission.CALL_PHONE' ? 0 : 1
  return (await prompts()).askPermission(permission)
}

export default {
  request: async permission => (simulatedPhone().system === 'ios' ? 1 : request(permission)),
  authorize: async scope => (await request(scope)) === 1,
  openSettings: async () => (await prompts()).openSettings(),
} satisfies Permissions
