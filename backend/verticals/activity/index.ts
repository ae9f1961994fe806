import { bargains } from './bargains'

export default [bargains]
