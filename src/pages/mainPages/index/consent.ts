import type { AppSetting, UserInfo } from '@/common/records'

/** The agreement opens for exactly these two: -1 as a number, "1" as a text. */
export const asksForConsent = (user: UserInfo | null, { helpbtn }: AppSetting) =>
  user?.is_read === -1 && helpbtn === '1'
