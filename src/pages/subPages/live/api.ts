import { app } from '@/common/app'

export const fetchLiveTitle = async () =>
  (await app._getP<{ live_title?: string } | null>('live.Live/liveSet')).data?.live_title ?? ''
