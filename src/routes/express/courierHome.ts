/** The shortcuts on the courier home page. */
export const List = [
  { name: '超重补差', desc: '及时补缴寄件费用', url: '/express/overweight/index', icon: 'balance-list-o' },
  { name: '我的地址', desc: '管理地址薄', url: '/express/address/index', icon: 'location-o' },
  { name: '分享返佣', desc: '邀请好友赚取佣金', url: '/pages/mine/share', icon: 'gold-coin-o' },
  { name: '快递订单', desc: '查看快递进度', url: '/express/order/index', icon: 'logistics' },
]
