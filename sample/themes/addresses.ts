import { Done, needUser, Refusal, type Call, type Routes, type Theme } from '../theme.ts'
import { createAddress, type SavedAddress } from '../records/purchases.ts'
import { REGIONS } from './site.ts'

const own = (call: Call) => {
  const { user_id: id } = needUser(call)
  return call.shop.addresses.filter(({ user_id: owner }) => owner === id)
}

const find = (call: Call) => {
  const address = own(call).find(({ address_id: id }) => String(id) === call.params.address_id)
  if (!address) throw new Refusal('地址不存在')
  return address
}

const makeDefault = (call: Call, address: SavedAddress) => {
  for (const one of own(call)) one.default = one === address ? 1 : 0
}

/** What the request names; all else stays as it is. */
const fieldsOf = ({ params }: Call) => {
  const fields = ['name', 'phone', 'detail', 'lat', 'lng'].filter((name) => name in params)
  const texts = Object.fromEntries(fields.map((name) => [name, params[name]]))
  if (!params.region) return texts
  const codes = params.region.split(',')
  const [province = '', city = '', region = ''] = codes.map((code) => REGIONS[code] ?? '')
  return { ...texts, codes, region: { province, city, region } }
}

const needComplete = <Fields extends Partial<SavedAddress>>(address: Fields) => {
  const { name, phone, detail, codes } = address
  if (!name || !phone || !detail || !codes) throw new Refusal('请填写完整的收货信息')
  return address
}

/** Where goods are sent to. */
const routes: Routes = {
  'address/lists': (call) => {
    if (call.params.no_login && !call.user) return { list: [], default_id: 0 }
    const list = own(call)
    return { list, default_id: list.find((one) => one.default)?.address_id ?? 0 }
  },
  'address/detail': (call) => {
    const address = find(call)
    const [province_id, city_id, region_id] = address.codes
    return {
      detail: { ...address, province_id, city_id, region_id },
      region: Object.values(address.region).filter(Boolean),
    }
  },
  'address/add': (call) => {
    const isFirst = !own(call).length
    const address = createAddress({
      lat: '',
      lng: '',
      ...needComplete(fieldsOf(call)),
      user_id: needUser(call).user_id,
    })
    call.shop.addresses.push(address)
    if (isFirst || call.params.default === '1') makeDefault(call, address)
    return new Done('添加成功')
  },
  'address/edit': (call) => {
    const address = find(call)
    Object.assign(address, needComplete({ ...address, ...fieldsOf(call) }))
    if (call.params.default === '1') makeDefault(call, address)
    else if (call.params.default) address.default = 0
    return new Done('更新成功')
  },
  'address/delete': (call) => {
    const address = find(call)
    call.shop.addresses = call.shop.addresses.filter((one) => one !== address)
    return new Done('删除成功')
  },
  'address/setDefault': (call) => {
    makeDefault(call, find(call))
    return new Done('设置成功')
  },
  'Address/jsonInverseAnalysis': ({ params }) => ({
    province: { id: 330000000, name: '浙江省' },
    city: { id: 330100000, name: '杭州市' },
    district: { id: 330106000, name: '西湖区' },
    address: params.address || '龙井路 1 号',
  }),
}

export default { routes } satisfies Theme
