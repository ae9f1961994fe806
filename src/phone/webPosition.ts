/** The position from the browser's or web view's geolocation API, in WGS-84, or the reason why it failed. */
export const webPosition = (options: PositionOptions) => new Promise<GeolocationCoordinates | 'timeout' | 'failed'>(resolve => {
  if (!navigator.geolocation) return resolve('failed')
  navigator.geolocation.getCurrentPosition(
    ({ coords }) => resolve(coords), error => resolve(error.code === error.TIMEOUT ? 'timeout' : 'failed'), options)
})
