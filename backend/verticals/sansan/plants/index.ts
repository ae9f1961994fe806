import { lots } from './lots'
import { pointShop } from './pointGoods'
import { adoption } from './power'

/** Adopted plants: lots in a warehouse, the floor where members trade them, goods for points, and computing power. */
export const plants = [lots, pointShop, adoption]
