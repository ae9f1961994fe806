/**
 * The oldest engines that the client runs in: the version of iOS, and the Chromium of Android's web view, which many phones
 * never update. The build, the native projects and the compatibility check all read them here.
 */
export const minimums = { ios: '15.0', chromium: 94 }

/** What the build lowers script syntax and styles to. */
export const buildTarget = ['es2022', `safari${minimums.ios}`, `ios${minimums.ios}`, `chrome${minimums.chromium}`]
