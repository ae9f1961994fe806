import { simulated } from './simulated'

export interface Scanner {
  /** Reads a QR code or a bar code with the camera. Null when it was cancelled or failed. */
  scan(): Promise<string | null>
}

export const scanner: Scanner = __PHONE__
  ? {
      async scan() {
        const {
          CapacitorBarcodeScanner, CapacitorBarcodeScannerAndroidScanningLibrary: Library, CapacitorBarcodeScannerTypeHint: Hint,
        } = await import('@capacitor/barcode-scanner')
        try {
          // The other library needs services that many phones lack.
          const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({ hint: Hint.ALL, android: { scanningLibrary: Library.ZXING } })
          return ScanResult || null
        } catch {
          return null
        }
      },
    }
  : simulated<Scanner>('scanner', () => import('./simulator/scanner'))
