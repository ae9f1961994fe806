export const movieEndpoints = {
  postMo_homeFilms: '/zq-movie/api/movie/get-films',
  postMo_mvStation: '/zq-movie/api/movie/get-movie-cinemas',
  postMo_mvFilms: '/zq-movie/api/movie/get-cinema-films',
  postMo_mvScheduling: '/zq-movie/api/movie/get-cinema-movie-plans',
  postMo_mvSeat: '/zq-movie/api/movie/get-plan-seat',
  postMo_mvLock: '/zq-movie/api/order/lock-seat',
  postMo_mvSubInfo: '/zq-movie/api/order/get-submit-info',
  postMo_mvSubOrder: '/zq-movie/api/order/submit-order',
  postMo_mvOrderPay: '/zq-movie/api/order/pay',
  postMo_mvOrderList: '/zq-movie/api/order/get-order-list',
  postMo_mvDelOrder: '/zq-movie/api/order/delete-order',
  postMo_mvTeamOrderList: '/zq-movie/api/order/get-rebate-list',
} as const
