import { build, type InlineConfig } from 'vite'

/** Builds web files as people get them, although whoever asks may run as a test or in development. */
export const buildSite = async (outDir: string, config: InlineConfig = {}) => {
  const { NODE_ENV } = process.env
  process.env.NODE_ENV = 'production'
  try {
    await build({ logLevel: 'warn', ...config, build: { outDir, emptyOutDir: true } })
  } finally {
    if (NODE_ENV) process.env.NODE_ENV = NODE_ENV
  }
}
