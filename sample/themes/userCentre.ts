import { picture } from '../pictures.ts'
import { needUser, type Theme } from '../theme.ts'

const small = (motif: string, tone: number) => picture(motif, { width: 96, height: 96, tone })

const MY_CARDS = [
  { id: 1, logo: small('🏊', 200), image: '', title: '水立方游泳馆 20 次卡', number: 14 },
  { id: 2, logo: small('💇', 320), image: '', title: '木子造型洗剪吹套卡', number: 3 },
]

export default {
  routes: {
    'user.index/saveUserMaterial': (call) => {
      const user = needUser(call)
      const { avatar_url, nick_name, birthday, is_like } = call.params
      if (avatar_url) user.avatarUrl = avatar_url
      if (nick_name) user.nickName = nick_name
      if (birthday) user.birthday = Date.parse(`${birthday}T00:00:00+08:00`) / 1000
      if (is_like) user.is_like = Number(is_like)
      return null
    },
    'card.card/myCard': ({ user }) => ({ data: user?.card_is_true ? MY_CARDS : [] }),
    'movie.Movie/inToMovie': ({ origin }) => origin + picture('🍿', { height: 1300, text: '今晚 8 点有座' }),
  },
  history(shop) {
    shop.asksPosition = true
    Object.assign(shop.users[0], { dealer_user: 1, card_is_true: 1 })
  },
} satisfies Theme
