import { minuteText, now } from '../clock.ts'
import { currentGoods } from '../prices.ts'
import { findListing } from '../records/goods.ts'
import {
  groups,
  isInGroup,
  leaveGroup,
  missingOf,
  openGroup,
  openGroups,
  stateOf,
  type Group,
} from '../records/groups.ts'
import { groupGoods, ownGroupsPage } from '../records/layouts.ts'
import { stillAllowed, type Order } from '../records/orders.ts'
import { menuEntry } from '../records/userMenu.ts'
import type { Shop } from '../shop.ts'
import { needUser, pageOf, Refusal, type Call, type Theme } from '../theme.ts'

const SHOWN = 2

const findGroup = ({ shop, params }: Call) => {
  const { order_id, groups_group_id: id } = params
  const isMeant = (group: Group) =>
    id ? String(group.id) === id : group.members.some((member) => String(member.order_id) === order_id)
  const group = groups(shop).find(isMeant)
  if (!group) throw new Refusal('没有找到这个团')
  return group
}

const STATES = { waiting: 0, complete: 1, failed: 2 }

const groupDetail = (call: Call) => {
  needUser(call)
  const group = findGroup(call)
  const listing = findListing(call, group.goods_id)
  const { goods, more } = listing
  const activity = more.groupData!
  const records = [...group.members].reverse().map(({ nickName, avatarUrl, joined }) => ({
    user: { nickName, avatarUrl },
    create_time: minuteText(joined),
  }))
  const free = Array.from({ length: missingOf(group) }, () => ({ avatarUrl: '', groups_captain: 0 }))
  // The app shows the last one first.
  const seats = group.members.map(({ avatarUrl }, place) => ({ avatarUrl, groups_captain: place ? 0 : 1 }))
  return {
    detail: {
      ...currentGoods(listing),
      group_number: group.size,
      groups_price: activity.groups_price,
      price: goods.goods_min_price,
      already_spell: goods.goods_sales,
      groups_id: goods.group_id,
      groups_group_id: group.id,
      is_limit: activity.is_limit,
      limit_num: stillAllowed(call, group.goods_id, activity.limit_num, isInGroup),
    },
    specData: more.specData ?? [],
    userData: [...free, ...seats.reverse()],
    orderData: call.params.list_rows === 'all' ? records : records.slice(0, SHOWN),
    last_number: { lastnumber: missingOf(group), overtime: group.over_time },
    status: String(STATES[stateOf(group)]),
  }
}

/** Whoever pays when his group is already complete opens the next one, and so does whoever is in it already. */
const enterGroup = (shop: Shop, order: Order) => {
  const { order_id, user_id, lines, asked } = order
  const listing = shop.goods.find(({ goods }) => goods.goods_id === lines[0].goods_id)
  const buyer = shop.users.find((user) => user.user_id === user_id)
  if (!listing?.more.groupData || !buyer) return
  const { nickName, avatarUrl } = buyer
  const group = openGroups(shop, lines[0].goods_id).find(
    ({ id, members }) =>
      String(id) === asked.groups_group_id && !members.some((member) => member.user_id === user_id),
  )
  if (group) group.members.push({ user_id, nickName, avatarUrl, order_id, joined: now() })
  else openGroup(shop, listing, order_id, buyer)
}

/** People who buy something together. */
export default {
  routes: {
    'groups.Groups/groupDetail': groupDetail,
    'groups.Groups/getGroupsGoodList': ({ shop, params }) => pageOf(groupGoods(shop), params),
  },
  compose(shop) {
    shop.userMenu.push(menuEntry(20, 'groups', '🧑‍🤝‍🧑', '我的拼团', ownGroupsPage))
    shop.onPaid.push((order) => {
      if (isInGroup(order)) enterGroup(shop, order)
    })
    shop.onReturned.push((order) => leaveGroup(shop, order))
  },
} satisfies Theme
