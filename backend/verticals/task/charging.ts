/*
 * Answers for an outside charging provider from seeded stations and orders. Guests list stations
 * or open one, and both paths build a station from its row in `names` with stationOf, priced by
 * the tariff period now in force. Members get links to the provider's pages and read their own
 * orders and their team's rebates from chargingBooks. The index into `names` ties these together:
 * it makes the station's id and free counts, and an order stores it as `what`, so reordering the
 * rows reassigns them all.
 */
import { ownBooks } from '../../books'
import { around } from '../../kits/around'
import { yuan } from '../../money'
import { chargersPicture } from '../../pictures'
import { refuse, type Call, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'
import { minute, timeText } from '../../times'
import { ownOrders, rebateOf, seedOutsideOrders, teamRebates } from './outsideOrders'

/** "name|fast connectors|slow connectors|parking fee|opening hours" */
const names = [
  '城西银泰地下充电站|12|4|充电车辆免费停车 2 小时|00:00-24:00', '黄龙体育中心北广场|3|0||06:00-23:00', '文创园 B 座|0|8|按停车场标准收费|00:00-24:00',
  '东湖公园南门|6|2|每小时 5 元，首小时免费|05:30-22:30', '大学城地铁站 P+R|20|10|当日换乘地铁免停车费|00:00-24:00', '江南里商业街|4|6||08:00-23:30', '创新大厦 P2 层|8|0|凭充电订单减免 10 元|00:00-24:00',
  '滨江文化馆|2|6|免费停车|07:00-21:00', '会展中心西区|24|0|按停车场标准收费|00:00-24:00', '梧桐社区服务站|0|5||00:00-24:00', '高铁东站南停车场|16|8|停车费单独计算|00:00-24:00', '云栖小镇|10|4|限时免费 3 小时|00:00-24:00',
]
/** "from-to|electricity|service", in yuan per kWh. */
const periods = ['00:00:00-08:00:00|0.32|0.48', '08:00:00-12:00:00|0.86|0.39', '12:00:00-17:00:00|0.62|0.40', '17:00:00-22:00:00|1.02|0.45', '22:00:00-24:00:00|0.32|0.48']

/**
 * The five prices keep each order's `what` within 0 to 4; there must never be more prices than
 * rows in `names`. Orders in status 2 or 3 count as unpaid and so get no pay time and no rebate.
 */
export const chargingBooks = ownBooks(() => ({
  point_switch: 1 as 0 | 1 | 2,
  /** 2 charging has stopped, 3 unpaid, 4 paid. */
  orders: seedOutsideOrders({ prefix: 'KD', states: [3, 4, 4, 4, 4, 2, 4], unpaid: [2, 3], settled: [4], prices: [38_60, 52_14, 21_05, 66_90, 17_88] }),
}))

const place = ({ params }: Call) => ({ lng: Number(params.text('lng')), lat: Number(params.text('lat')) })

/**
 * `dearer` is in yuan, goes on the service fee only and may be negative: -0.1 turns 0.48 into
 * 0.38. Rounding to two decimals drops the noise of binary fractions.
 */
function policiesOf(dearer: number) {
  return periods.map(line => {
    const [time = '', electricity, service] = line.split('|')
    const [startTime, endTime] = time.split('-')
    return { startTime, endTime, elecPrice: Number(electricity), sevicePrice: Number((Number(service) + dearer).toFixed(2)) }
  })
}

function stationOf(call: Call, at: number) {
  const [stationName = '', fast, slow, parking, openTime] = names[at]!.split('|')
  const [directCount, alternateCount] = [Number(fast), Number(slow)]
  const clock = timeText(Date.now()).slice(11)
  // Takes the first period whose end, characters 9 to 16 of its row, is later than the clock. Both
  // are HH:MM:SS, so text order is time order, and an end belongs to the next period: 12:00:00
  // finds 12:00-17:00. While the rows stay sorted and end at 24:00:00, there is always a match.
  const now = periods.findIndex(line => line.slice(9, 17) > clock)
  const { elecPrice, sevicePrice } = policiesOf(0)[now]!
  // Rounds to whole cents before adding the offset. From 08:00 to 12:00, 0.86 + 0.39 gives 125
  // cents: 1.25 for fast connectors and 1.15 for slow ones, whose -10 matches the -0.1 in the
  // detail's policies.
  const priceOf = (cents: number) => yuan(Math.round((elecPrice + sevicePrice) * 100) + cents)
  // A count of 0 short-circuits to 0 free connectors, where the remainder would be NaN; otherwise
  // the free count stays below the total.
  return {
    stationId: `KD${3300 + at}`, stationName, openTime, directCount, directFreeCount: directCount && (at * 5 + 1) % directCount,
    directFeeRemark: priceOf(0),
    originalDirectFeeRemark: priceOf(25), alternateCount, alternateFreeCount: alternateCount && (at * 3) % alternateCount,
    alternateFeeRemark: priceOf(-10),
    originalAlternateFeeRemark: priceOf(8), currentTime: periods[now]!.split('|')[0]!,
    chargeTagList: [
      ...openTime === '00:00-24:00' ? [{ tagType: 2, tagName: '24小时营业', tagDesc: '' }] : [],
      { tagType: 2, tagName: /地下|P2/.test(stationName) ? '地下停车场' : '地面停车场', tagDesc: '' },
      // The provider repeats tags under several types.
      { tagType: 3, tagName: '可开发票', tagDesc: '' }, { tagType: 4, tagName: '可开发票', tagDesc: '' },
      ...parking ? [{ tagType: 1, tagName: parking === '免费停车' ? parking : /免/.test(parking) ? '停车优惠' : '停车收费', tagDesc: parking }] : [],
    ],
    ...around(place(call), at),
  }
}

/**
 * `more` has to begin with &, as it continues the query of webPage's address.
 */
const link = (name: string, more = '') => ({ url: `${webPage(name)}${more}`, seq: `SQ${Date.now()}` })

/** Charging stations of an outside provider. Charging is started, stopped and paid on the provider's pages. */
export const charging: Service = {
  guest: {
    postKd_list(call) {
      const [type, idle] = [call.params.choice('chargeType', [-1, 1, 2]), call.params.choice('onlyIdle', [0, 1])]
      const rows = names.map((_, at) => stationOf(call, at))
        .filter(each => type === -1 || (type === 1 ? each.directCount : each.alternateCount))
        .filter(each => !idle || each.directFreeCount + each.alternateFreeCount)
      return {
        itemSize: rows.length,
        stationInfos: call.params.pageOf(rows).map(({ away, street: _, longitude: _x, latitude: _y, currentTime: _now, ...row }) =>
          ({ ...row, distance: Number((away / 1000).toFixed(1)) })),
      }
    },

    postKd_listDetail(call) {
      const id = call.params.text('stationId')
      const at = names.findIndex((_, index) => id === `KD${3300 + index}`)
      // Has to come before stationOf, which would try to split an undefined row for -1.
      if (at < 0) refuse('电站不存在或已下线')
      const { away, street, longitude, latitude, ...station } = stationOf(call, at)
      return {
        info: {
          ...station, distance: Number((away / 1000).toFixed(1)), address: `${street} ${20 + at * 9} 号`,
          stationLat: latitude, stationLng: longitude,
          pictures: at % 4 === 3 ? [] : [station.stationName, `${station.stationName}入口`].map(chargersPicture),
          directPolicies: policiesOf(0), alternatePolicies: policiesOf(-0.1),
        },
        point_switch: chargingBooks(call.books).point_switch,
      }
    },
  },

  member: {
    postKd_inputUrl: () => link('输入桩编码'),
    postKd_scanUrl({ params }) {
      // The code ends at the first character that is not a letter, digit or underscore:
      // pile=A101&x=1 gives A101.
      const [, pile] = /pile=(\w+)/.exec(params.text('qrCode')) ?? refuse('二维码无法识别，请扫描充电桩上的二维码')
      return link('扫码充电', `&pile=${pile}`)
    },
    // type is 1 as long as one of the user's orders is stopped or unpaid.
    getKd_orderUrl: call => ({
      ...link('充电订单'), type: ownOrders(call, chargingBooks(call.books).orders).some(({ status }) => status !== 4) ? 1 : 0,
    }),

    // created_at serves as the end of charging; the start is put 55 minutes before it.
    getKd_orderList: call => ({
      list: call.params.pageOf(ownOrders(call, chargingBooks(call.books).orders)).map(order => ({
        orderId: order.number, chargeStationName: names[order.what]!.split('|')[0], chargeStationCode: `A${101 + order.what}`, payMoney: yuan(order.pay_price),
        ...rebateOf(order), orderStatus: order.status, startChargeTime: timeText(order.created_at - 55 * minute),
        endChargeTime: timeText(order.created_at), payDate: timeText(order.pay_time),
      })),
    }),

    // teamRebates keeps only settled rows by default, so order_status can be a fixed text.
    getKd_orderTteamList: call => ({
      list: call.params.pageOf(teamRebates(call, chargingBooks(call.books).orders)).map(({ order, nickname, ...row }) => ({
        trade_id: order.number, nickname, pay_price: yuan(order.pay_price), order_status: '已结算', rebate: row.settlement_price,
        time: [{ name: '充电时间：', time: timeText(order.created_at) }, { name: '结算时间：', time: row.settlement_time }],
      })),
    }),
  },
}
