import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  // scripts/phone.mjs takes it from .env.
  appId: process.env.VITE_APP_ID || 'example.qelvio.app',
  appName: 'Qelvio',
  webDir: 'dist',
  // It is shown in place of the app where the web view is older, and where the app cannot be loaded.
  server: { errorPath: 'outdated.html' },
  android: {
    minWebViewVersion: 92,
    // Huawei's own count; this one is built on 92.
    minHuaweiWebViewVersion: 12,
    // Android 15 draws apps under its bars.
    adjustMarginsForEdgeToEdge: 'auto',
  },
  plugins: {
    // The service need not know the address under which the app stands on a phone.
    CapacitorHttp: { enabled: true },
    // It goes when the first page has been drawn, and at the latest after these milliseconds.
    SplashScreen: { launchShowDuration: 10_000 },
  },
}

export default config
