import { app } from '@/common/app'

/** The address of the cinema's web page; none while it is closed. */
export const fetchCinema = async () => {
  const { latitude, longitude } = await app.getLocation()
  return (await app._postP<string | null>('movie.Movie/inToMovie', { latitude, longitude })).data
}
