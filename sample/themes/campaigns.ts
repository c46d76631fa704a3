import { hubTabs } from '../records/campaigns.ts'
import { unseal } from '../records/prizes.ts'
import { menuEntry } from '../records/userMenu.ts'
import { qrCode } from '../qrCodes.ts'
import { Refusal, type Theme } from '../theme.ts'

const HUB = 'pages/subPages/drawlotter/drawlotterlist/drawlotterlist'

/** Where people find the campaigns of the city, and the codes with which they fetch what they have won. */
export default {
  routes: {
    'setting/getPlugins': ({ shop }) => [...hubTabs(shop)].sort((one, other) => one.sort - other.sort),
    'order/createQrCode': ({ params }) => {
      if (!params.param_c) throw new Refusal('没有找到这个核销码')
      return qrCode(unseal(params.param_c))
    },
  },
  compose({ homeIcons, userMenu }) {
    homeIcons.push({ sort: 30, title: '幸运抽奖', motif: '🎁', tone: 350, route: HUB })
    userMenu.push(menuEntry(22, 'campaigns', '🎁', '我的活动', HUB))
  },
} satisfies Theme
