/*
 * Builds a fixed list of made-up people that other records can use as members of a group. The
 * helper turns an id, a name and an emoji into one entry and has the avatar drawn, so no picture
 * is stored.
 */
import { picture } from '../pictures.ts'
import type { User } from './user.ts'

export type Friend = Pick<User, 'user_id' | 'nickName' | 'avatarUrl'>

/**
 * The tone follows the last digit of the id, in steps of 60: 903 and 913 both get 3 * 60 = 180.
 */
const friend = (user_id: number, nickName: string, face: string): Friend => ({
  user_id,
  nickName,
  avatarUrl: picture(face, { width: 120, height: 120, tone: (user_id % 10) * 60 }),
})

/** People of the city who take part in things but never log in. */
export const FRIENDS = [
  friend(900, '橙子不酸', '🍊'),
  friend(901, '每天早睡', '😴'),
  friend(902, '文三路吃货', '🥟'),
  friend(903, '运河边的老陈', '🧔'),
  friend(904, '山茶', '🌺'),
  friend(905, '骑车去良渚', '🚲'),
  friend(906, '胖橘', '🐱'),
  friend(907, '周末不加班', '🏖️'),
  friend(908, '阿芷', '👧'),
  friend(909, '龙井村小顾', '🍵'),
  friend(910, '爱拍照的方方', '📷'),
  friend(911, '奶奶的小厨房', '👵'),
  friend(912, '西溪散步的人', '🚶'),
  friend(913, '三分糖', '🧋'),
  friend(914, '北山街28号', '🏡'),
  friend(915, '湖滨夜跑团', '🏃'),
  friend(916, '慢慢走', '🐢'),
  friend(917, '胶片先生', '🎞️'),
  friend(918, '织毛衣的阿姨', '🧶'),
  friend(919, '向日葵', '🌻'),
  friend(920, '面包脑袋', '🍞'),
  friend(921, '周末露营', '⛺'),
  friend(922, '九溪的月亮', '🌙'),
  friend(923, '仙人掌', '🌵'),
]
