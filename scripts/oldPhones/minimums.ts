/**
 * The oldest supported engines: the iOS version, and the Chromium version of Android's web view, which many phones never update. The build,
 * the native projects and the compatibility check all read them here.
 */
export const minimums = { ios: '15.0', chromium: 94 }

/** The build's target for script syntax and styles. */
export const buildTarget = ['es2022', `safari${minimums.ios}`, `ios${minimums.ios}`, `chrome${minimums.chromium}`]
