import { createEmitter } from '@/emitter'
import { simulated } from './simulated'
import simulator from './simulator/permissions'
import { readSystem } from './system'

export type AndroidPermission =
  `android.permission.${'CALL_PHONE' | 'ACCESS_FINE_LOCATION' | 'CAMERA' | 'WRITE_EXTERNAL_STORAGE'}`

export interface Permissions {
  /** 1: granted, 0: denied this time, anything else: denied permanently. */
  request(permission: AndroidPermission): Promise<number>
  authorize(scope: 'scope.writePhotosAlbum'): Promise<boolean>
  /** Opens the app's page in the phone's settings. */
  openSettings(): Promise<void>
}

const dialogs = createEmitter<{ shown: boolean }>()

/** Calls the listener when the system's permission dialog opens and closes, so that a page can explain the request. */
export const onPermissionDialog = (listener: (open: boolean) => void) => dialogs.on('shown', listener)

/** Runs a permission request and notifies the `onPermissionDialog` listeners before and after. */
export async function whilePermissionDialog<T>(showDialog: () => Promise<T>): Promise<T> {
  dialogs.emit('shown', true)
  try {
    return await showDialog()
  } finally {
    dialogs.emit('shown', false)
  }
}

const answers: Record<string, number> = { granted: 1, limited: 1, denied: -1 }

async function request(check: () => Promise<string>, showDialog: () => Promise<string>): Promise<number> {
  try {
    const before = await check()
    if (answers[before] === 1) return 1
    // After a permanent denial no dialog appears, unless the settings have been changed since.
    return answers[before === 'denied' ? await showDialog() : await whilePermissionDialog(showDialog)] ?? 0
  } catch {
    // Android can't report the permission while the location service is off. Locating then fails anyway.
    return 1
  }
}

export const permissions: Permissions = __PHONE__
  ? {
      async request(permission) {
        if (readSystem().osName === 'ios') return 1
        if (permission === 'android.permission.ACCESS_FINE_LOCATION') {
          const { Geolocation } = await import('@capacitor/geolocation')
          return request(
            async () => (await Geolocation.checkPermissions()).location,
            async () => (await Geolocation.requestPermissions({ permissions: ['location'] })).location,
          )
        }
        if (permission === 'android.permission.CAMERA') {
          const { Camera } = await import('@capacitor/camera')
          return request(
            async () => (await Camera.checkPermissions()).camera,
            async () => (await Camera.requestPermissions({ permissions: ['camera'] })).camera,
          )
        }
        // The dialler is opened with the number, and pictures go into the app's own album: neither needs a permission.
        return 1
      },
      async authorize() {
        if (readSystem().osName !== 'ios') return true
        const { Camera } = await import('@capacitor/camera')
        return (await request(
          async () => (await Camera.checkPermissions()).photos,
          async () => (await Camera.requestPermissions({ permissions: ['photos'] })).photos,
        )) === 1
      },
      async openSettings() {
        const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
        await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
          .catch(error => console.warn('No settings page', error))
      },
    }
  : simulated<Permissions>('permissions', simulator)
