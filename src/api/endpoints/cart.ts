export const cartEndpoints = {
  postCa_index: '/zq-shop/api/user-cart/index',
  postCa_select: '/zq-shop/api/user-cart/select',
  postCa_add: '/zq-shop/api/user-cart/add',
  postCa_delete: '/zq-shop/api/user-cart/delete',
  postCa_edit: '/zq-shop/api/user-cart/edit',
  postCa_batchAdd: '/zq-shop/api/user-cart/batch-add',
} as const
