import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'example.qelvio.app',
  appName: 'Qelvio',
  webDir: 'dist',
  // Android 15 draws apps under its bars.
  android: { adjustMarginsForEdgeToEdge: 'auto' },
  plugins: {
    // The service need not know the address under which the app stands on a phone.
    CapacitorHttp: { enabled: true },
    // It goes when the first page has been drawn.
    SplashScreen: { launchAutoHide: false },
  },
}

export default config
