import { startOf } from '../clock.ts'
import { picture } from '../pictures.ts'
import { needUser, type Theme } from '../theme.ts'

export default {
  routes: {
    'user.index/saveUserMaterial': (call) => {
      const user = needUser(call)
      const { avatar_url, nick_name, birthday, is_like } = call.params
      if (avatar_url) user.avatarUrl = avatar_url
      if (nick_name) user.nickName = nick_name
      if (birthday) user.birthday = startOf(birthday)
      if (is_like) user.is_like = Number(is_like)
      return null
    },
    'movie.Movie/inToMovie': ({ origin }) => origin + picture('🍿', { height: 1300, text: '今晚 8 点有座' }),
  },
  history(shop) {
    shop.asksPosition = true
    shop.users[0].dealer_user = 1
  },
} satisfies Theme
