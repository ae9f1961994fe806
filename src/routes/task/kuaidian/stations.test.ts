import { expect, it } from 'vitest'
import { dedupTag, pankTag, parkTxt, readPeriods, shortTime } from './stations'

it('marks all cheapest periods and the current one', () => {
  const period = (startTime: string, endTime: string, elecPrice: number, sevicePrice: string) =>
    ({ startTime, endTime, elecPrice, sevicePrice })
  const rows = readPeriods([
    period('00:00:00', '08:00:00', 0.85, '0.40'), period('08:00:00', '12:00:00', 0.1, '0.7'), period('12:00:00', '24:00:00', 0.2, '0.6'),
  ], '08:00:00-12:00:00')
  expect(rows.map(({ total, isLowest, isNow }) => [total, isLowest, isNow]))
    .toEqual([[1.25, false, false], [0.8, true, true], [0.8, true, false]])
  expect(readPeriods([])).toEqual([])
  expect(shortTime('08:00:00-12:30:00')).toBe('08:00-12:30')
})

it('takes the first parking tag for lists and the last one for the station page', () => {
  const chargeTagList = [
    { tagType: 2, tagName: '可开发票' }, { tagType: 3, tagName: '可开发票' }, { tagType: 1, tagName: '停车收费', tagDesc: '' },
    { tagType: '1', tagName: '免费停车', tagDesc: '限 2 小时' },
  ]
  expect(parkTxt({ chargeTagList })).toBe('停车收费')
  expect(pankTag({ chargeTagList })).toBe(chargeTagList[3])
  expect(dedupTag({ chargeTagList })).toEqual([chargeTagList[0], chargeTagList[2], chargeTagList[3]])
  expect([parkTxt({}), pankTag({}), dedupTag({ chargeTagList: null })]).toEqual(['', undefined, []])
})
