import { expect, test } from 'vitest'
import { fromMerchant, fromStore } from './entries'

const logo = { file_path: 'logo.png' }
const bgimg = { file_path: 'ground.png' }
const goods = [{ goods_id: 7, goods_name: '下午茶', image: [{ file_path: 'tea.png' }], sku: [] }]

test.each([
  [
    'a merchant, from its first store',
    fromMerchant({
      id: 3,
      name: '山茶',
      logo,
      bgimg,
      store: [{ address: '湖滨路', width: '1.2' }],
      width: 9,
    }),
    { bus_id: 3, address: '湖滨路', width: '1.2', logo: 'logo.png', goods: undefined, picture: 'ground.png' },
  ],
  [
    'a merchant without stores',
    fromMerchant({ id: 3, width: 9, store: [] }),
    { address: undefined, width: 9, logo: '', picture: '' },
  ],
  [
    "a store under its merchant's id, with goods to start with",
    fromStore({ bus_id: 3, name: '湖滨店', width: 2, business: { logo, bgimg, goods } }),
    { bus_id: 3, name: '湖滨店', goods: { goods_id: 7, price: undefined }, picture: 'tea.png' },
  ],
  ['a store whose merchant is gone', fromStore({ bus_id: 3, name: '湖滨店' }), { logo: '', picture: '' }],
])('%s', (_, entry, shown) => {
  expect(entry).toMatchObject(shown)
})
