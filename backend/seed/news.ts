/** Texts for the scrolling notices on the operator's pages. */
export const elementNews = [
  '春日焕新季开启，每天 10 点限量好物准时上架', '会员日全场满 200 减 30，限时三天', '新用户首单包邮，坏果包赔',
]

/** Announcements of users' commission earnings. */
export const commissionNews = [
  ['138****5521', '12.80'], ['177****0936', '5.20'], ['159****7814', '36.00'], ['186****2207', '8.50'],
].map(([mobile, amount]) => ({ title: `${mobile} 刚刚获得佣金 ${amount} 元` }))
