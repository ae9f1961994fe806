/** True in a build for the phone package. */
declare const __PHONE__: boolean

/** The backend sends the same field as a number or as a string, so values of this type are converted before they are compared. */
type Scalar = number | string
/** Money, points, a count or a measure. */
type Amount = Scalar
/** The id or number of a record. */
type Id = Scalar
/** A state, a type or a 0/1 switch. */
type Code = Scalar
/** A latitude or longitude, in degrees. */
type Coordinate = Scalar
/** A point in time: Unix time or a date text. */
type Timestamp = Scalar

interface ImportMetaEnv {
  readonly [setting: `VITE_${string}`]: string | undefined
}
