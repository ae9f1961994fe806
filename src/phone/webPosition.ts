/** The position as the browser or web view gives it, in WGS-84, or why there is none. */
export const webPosition = (options: PositionOptions) => new Promise<GeolocationCoordinates | 'timeout' | 'failed'>(resolve => {
  if (!navigator.geolocation) return resolve('failed')
  navigator.geolocation.getCurrentPosition(
    ({ coords }) => resolve(coords), error => resolve(error.code === error.TIMEOUT ? 'timeout' : 'failed'), options)
})
