import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner'
import { withPlugin } from './native'
import { simulated } from './simulated'
import simulator from './simulator/scanner'

export interface Scanner {
  /** Reads a QR code or a bar code with the camera. Null when it was cancelled or failed. */
  scan(): Promise<string | null>
}

/*
 * The plugin's JS module includes a 330 kB web scanner, so the plugin is called by name, with its enums as numbers: any code format, back
 * camera, any orientation. ZXing is used because the other library needs services that many phones lack.
 */
const options = {
  hint: 17, cameraDirection: 1, scanOrientation: 3, scanInstructions: ' ', scanButton: false, scanText: ' ',
  android: { scanningLibrary: 'zxing' },
} as Parameters<CapacitorBarcodeScannerPlugin['scanBarcode']>[0]

export const scanner: Scanner = __PHONE__
  ? {
      scan: () => withPlugin<CapacitorBarcodeScannerPlugin, string | null>('CapacitorBarcodeScanner', async plugin =>
        (await plugin.scanBarcode(options)).ScanResult || null),
    }
  : simulated<Scanner>('scanner', simulator)
