import { picture } from '../pictures.ts'

export interface MenuEntry {
  id: string
  name: string
  img: string
  url: string
  sort: number
}

const entry = (sort: number, id: string, motif: string, name: string, url: string): MenuEntry => ({
  ...{ id, name, sort, url },
  img: picture(motif, { width: 96, height: 96, tone: (sort * 47) % 360 }),
})

/** "我的服务" in the user centre, by `sort`; themes add to `shop.userMenu`. */
export const createUserMenu = () => [
  entry(10, 'address', '📮', '收货地址', 'pages/subPages/address/index'),
  entry(12, 'coupon', '🎟️', '我的优惠券', 'pages/subPages/couponCenter/myList'),
  entry(14, 'couponCenter', '🧧', '领券中心', 'pages/subPages/couponCenter/index'),
  entry(16, 'integral', '🪙', '积分商城', 'pages/subPages/integral/index'),
  entry(18, 'bonus', '💰', '红包', 'pages/subPages/bonus/index'),
  entry(20, 'card', '💳', '我的卡包', 'pages/subPages/card/index'),
  entry(22, 'activeCard', '🎫', '活动卡', 'pages/subPages/activeCard/index'),
  entry(24, 'activation', '🔑', '激活码兑换', 'pages/subPages/activationCode/index'),
  entry(26, 'member', '👑', '会员中心', 'pages/subPages/member/index/index'),
  entry(28, 'groups', '👯', '我的拼团', 'pages/subPages/groups/more/more'),
  entry(30, 'bargain', '🪓', '我的砍价', 'pages/subPages/bargain/more/more'),
  entry(32, 'comment', '⭐', '好评榜', 'pages/subPages/comment/index'),
  entry(34, 'video', '🎬', '视频商品', 'pages/subPages/videoGoods/videoGoods'),
  entry(36, 'movie', '🍿', '电影购票', ''),
  entry(38, 'phoneBill', '📱', '话费充值', 'pages/subPages/phoneBill/index'),
  entry(40, 'selfcancel', '🔳', '自助核销', 'pages/subPages/order/selfcancel/index'),
  entry(42, 'parking', '🅿️', '停车订单', 'pages/subPages/order/parking/list'),
  entry(50, 'history', '👣', '我的足迹', 'pages/mainPages/user/history'),
  entry(52, 'notice', '📬', '站内信', 'pages/mainPages/user/notice'),
  entry(54, 'subscribe', '🔔', '消息订阅', 'pages/subPages/subscribeWxMessage/index'),
  entry(56, 'service', '🎧', '在线咨询', 'pages/mainPages/user/service'),
  entry(58, 'feedback', '💬', '问题与反馈', 'pages/subPages/feedback/index/index'),
  entry(70, 'apply', '📣', '成为推广员', 'pages/subPages/dealer/apply/apply'),
  entry(72, 'enter', '🏪', '商家入驻', 'pages/subPages/merchant/enter/enter'),
  entry(74, 'business', '🧾', '商家中心', 'pages/subPages/business/index'),
]
