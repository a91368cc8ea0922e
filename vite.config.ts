import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { chromium } from './scripts/chromium.mjs'

export default defineConfig({
  base: './',
  plugins: [vue()],
  build: { target: 'es2022' },
  // While developing, the practice company of a running `npm start` answers. It isn't asked for packages: the sources are newer.
  server: {
    proxy: {
      '^/(getUrl|config.json|erp)': {
        target: `http://localhost:${process.env.PORT ?? 8080}`,
        changeOrigin: false,
      },
    },
  },
  test: {
    // What the app logs is of interest where a test fails.
    silent: 'passed-only',
    // A busy machine takes its time.
    expect: { poll: { timeout: 60_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: 'screens',
          include: ['tests/*.test.ts'],
          testTimeout: 180_000,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: await chromium() } }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/journeys/*.test.ts'],
          testTimeout: 180_000,
          hookTimeout: 120_000,
          // After the screens: side by side both are slower, until some run out of time.
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
