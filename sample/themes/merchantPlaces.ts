import { minuteText } from '../clock.ts'
import { carParks, freeIn, keepTariffs, type Rule } from '../records/parking.ts'
import { needUser, pageOf, Refusal, sentList, type Call, type Routes, type Theme } from '../theme.ts'
import { backOffice, needPost, postsOf, storesInSight } from './backOffice.ts'
import { tableMemory, tableOf } from '../records/tables.ts'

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
    all.push({ ...tableOf(store, region.id, desk), id, update_time: minuteText() })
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

const nextId = (rows: { id: number }[]) => Math.max(0, ...rows.map(({ id }) => id)) + 1

/** Something of a store in which whoever asks works. */
const ownOf = <Row extends { id: number; store_id: number }>(call: Call, rows: Row[], id: string) => {
  const row = rows.find((one) => String(one.id) === id)
  if (!row) throw new Refusal('记录不存在或已删除')
  needStore(call, String(row.store_id))
  return row
}

const remove = <Row>(rows: Row[], row: Row) => void rows.splice(rows.indexOf(row), 1)

const parking: Routes = {
  'parking.merchant/store': (call) => {
    const { store_id: id } = call.params
    const stores = Number(id) > 0 ? [needStore(call, id)] : storesInSight(call, needPost(call, ''))
    const areas = carParks(call.shop).areas.filter((area) =>
      stores.some(({ id: store }) => store === area.store_id),
    )
    return { area: areas.map((area) => ({ ...area, remain: freeIn(area) })) }
  },
  'parking.merchant/area': (call) => {
    const { name, total } = ownOf(call, carParks(call.shop).areas, call.params.area_id)
    return { area_name: name, total }
  },
  'parking.merchant/editArea': (call) => {
    const { areas } = carParks(call.shop)
    const { area_id, name, store_id } = call.params
    const area = area_id ? ownOf(call, areas, area_id) : undefined
    // What is left out stays as it was.
    const total = Number(call.params.space ?? area?.total)
    if (!Number.isInteger(total) || total < 0) throw new Refusal('请输入正确的车位数')
    const changed = {
      name: needText(name ?? area?.name, '请输入区域名称'),
      store_id: needStore(call, store_id).id,
      total,
    }
    if (!area) return void areas.push({ ...changed, id: nextId(areas), remain: total })
    Object.assign(area, changed, { remain: area.remain + total - area.total })
  },
  'parking.merchant/delArea': (call) => {
    const { areas } = carParks(call.shop)
    remove(areas, ownOf(call, areas, call.params.area_id))
  },
  'parking.merchant/getTemplateList': (call) => {
    const { id } = needStore(call, call.params.store_id)
    const rows = carParks(call.shop).templates.filter(({ store_id: store }) => store === id)
    return pageOf(rows, { ...call.params, listRow: call.params.list_rows })
  },
  'parking.merchant/getTemplate': (call) =>
    ownOf(call, carParks(call.shop).templates, call.params.template_id),
  'parking.merchant/editTemplate': (call) => {
    const { templates } = carParks(call.shop)
    const { template_id, store_id, name, is_default, free_hours } = call.params
    const old = template_id ? ownOf(call, templates, template_id) : undefined
    // What is left out stays as it was.
    const rules = call.params.rules ? sentList<Rule>(call.params.rules) : (old?.rules ?? [])
    if (!rules.length) throw new Refusal('请设置收费规则')
    const hours = Number(free_hours ?? old?.free_hours ?? 0)
    if (!Number.isInteger(hours) || hours < 0) throw new Refusal('请输入正确的免费时长')
    const store = needStore(call, store_id)
    const changed = {
      store_id: store.id,
      bus_id: store.bus_id,
      rules,
      name: needText(name ?? old?.name, '请输入模板名称'),
      is_default: Number(is_default ?? old?.is_default),
      free_hours: hours,
      free_time: hours,
    }
    keepTariffs(call.shop)
    const template = Object.assign(old ?? { id: nextId(templates) }, changed)
    if (!old) templates.push(template)
    if (!template.is_default) return
    for (const other of templates)
      if (other !== template && other.store_id === template.store_id) other.is_default = 0
  },
  'parking.merchant/delTemplate': (call) => {
    const { templates } = carParks(call.shop)
    const template = ownOf(call, templates, call.params.template_id)
    keepTariffs(call.shop)
    remove(templates, template)
  },
}

const FOLDER = 'pages/subPages/business'

/** The tables and the car parks of the stores, as those who work there keep them. */
export default {
  routes: { ...tables, ...parking },
  compose(shop) {
    backOffice(shop).menu.push(
      { sort: 70, id: 'matter', title: '餐桌管理', motif: '🍽️', link: `${FOLDER}/tableManage/index` },
      { sort: 71, id: 'parking_area', title: '停车场', motif: '🅿️', link: `${FOLDER}/carPark/index` },
      {
        sort: 72,
        id: 'parking_order',
        title: '停车订单',
        motif: '🚗',
        link: 'pages/subPages/order/parking/list?showType=business',
      },
      {
        sort: 73,
        id: 'parking_template',
        title: '停车收费',
        motif: '🪙',
        link: `${FOLDER}/template/chargingTemplate`,
      },
    )
  },
} satisfies Theme
