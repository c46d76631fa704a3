import type { Routes } from '../backend.ts'
import { picture } from '../pictures.ts'

const room = (room_id: number, name: string, status: number, motif: string, tone: number) => ({
  room_id,
  name,
  status,
  pv: 1260 + room_id * 31,
  start_time: '今晚 20:00',
  share_img: picture(motif, { tone }),
  labels: ['本地好物'],
  logo: '',
  shop_name: '山里人家',
  sub_title: '产地直播',
})

/** Composed pages and what their blocks ask for. */
export const layouts: Routes = {
  'diy.Diy/getHomeConfigInfo': ({ shop, params }) => (params.page_id ? shop.discovery : shop.home),
  'diy.Diy/getUserAdvertisement': () => true,
  'voucher.Voucher/VoucherCoupon': () => null,
  'cgp.Reg/getBindReg': () => ({
    name: '住在文三路的小顾',
    community: '文三新村',
    avatarUrl: picture('👩‍🦰', { width: 120, height: 120, tone: 12 }),
  }),
  'live.live/getIndexLiveRoom': () => ({
    data: {
      living: [room(41, '茶农带你看今年的龙井', 1, '🍵', 95), room(42, '冬笋怎么挑，一次讲清', 2, '🎍', 120)],
      replay: [room(43, '山核桃从树上到罐子里', 3, '🌰', 35)],
    },
  }),
  'live.live/addLivePV': () => null,
  'user.index/saveUserMaterial': () => null,
  weather: () => [{ weather: '多云 8℃', city: '杭州' }],
}
