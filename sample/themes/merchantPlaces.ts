import { needUser, pageOf, Refusal, type Call, type Routes, type Theme } from '../theme.ts'
import { backOffice, postsOf, storesInSight } from './backOffice.ts'
import { tableMemory, tableOf } from './tables.ts'

const now = () => new Date(Date.now() + 8 * 3600e3).toISOString().slice(0, 16).replace('T', ' ')

/** A store in which somebody works. */
const needStore = (call: Call, storeId = call.params.business_store_id) => {
  const store = postsOf(call.shop, needUser(call).user_id)
    .flatMap((post) => storesInSight(call, post))
    .find(({ id }) => String(id) === storeId)
  if (!store) throw new Refusal('您没有权限管理该门店')
  return store
}

const needText = (text: string | undefined, refusal: string) => {
  if (!text) throw new Refusal(refusal)
  return text
}

/** Printed codes stick on the tables before anybody gives them a name. */
const PRINTED = 60

const TABLES_ON_PAGE = '5'

const ownTable = (call: Call) => {
  const table = tableMemory(call.shop).tables.find(({ id }) => String(id) === call.params.id)
  if (!table) throw new Refusal('餐桌不存在或已删除')
  needStore(call, String(table.business_store_id))
  return table
}

const ownRegion = (call: Call) => {
  const store = needStore(call)
  const region = tableMemory(call.shop).regions.find(
    ({ id, business_store_id }) => String(id) === call.params.region_id && business_store_id === store.id,
  )
  if (!region) throw new Refusal('区域不存在')
  return { store, region }
}

const tables: Routes = {
  'matter.matter/regionList': (call) => {
    const { id } = needStore(call)
    return tableMemory(call.shop).regions.filter(({ business_store_id: store }) => store === id)
  },
  'matter.matter/matterList': (call) => {
    const { region } = ownRegion(call)
    const rows = tableMemory(call.shop)
      .tables.filter(({ region_id }) => region_id === region.id)
      .map((table) => ({ ...table, url: `https://example.com/t?aUrl=dining&tid=${table.id}` }))
    return pageOf(rows, { ...call.params, listRow: TABLES_ON_PAGE })
  },
  'matter.matter/bindRegion': (call) => {
    const store = needStore(call)
    const { regions } = tableMemory(call.shop)
    const name = needText(call.params.name, '请输入区域名称')
    regions.push({ id: Math.max(...regions.map(({ id }) => id)) + 1, name, business_store_id: store.id })
  },
  'matter.matter/bindMatter': (call) => {
    const { store, region } = ownRegion(call)
    const { tables: all } = tableMemory(call.shop)
    const id = Number(call.params.id)
    if (!(id > 0 && id <= PRINTED)) throw new Refusal('餐桌码不存在')
    if (all.some((table) => table.id === id)) throw new Refusal('该餐桌码已绑定，请勿重复绑定')
    const desk = needText(call.params.desk, '请输入桌号')
    all.push({ ...tableOf(store, region.id, desk), id, update_time: now() })
  },
  'matter.matter/matterPut': (call) => {
    ownRegion(call)
    ownTable(call).desk = needText(call.params.desk, '请输入桌号')
  },
  'matter.matter/matterDel': (call) => {
    const { tables: all } = tableMemory(call.shop)
    all.splice(all.indexOf(ownTable(call)), 1)
  },
}

const FOLDER = 'pages/subPages/business'

/** The tables and the car parks of the stores, as those who work there keep them. */
export default {
  routes: tables,
  compose(shop) {
    backOffice(shop).menu.push({
      id: 'matter',
      title: '餐桌管理',
      motif: '🍽️',
      link: `${FOLDER}/tableManage/index`,
    })
  },
} satisfies Theme
