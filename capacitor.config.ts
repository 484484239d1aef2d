import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'example.qelvio.app',
  appName: 'Qelvio',
  webDir: 'dist',
  // Android 15 draws apps under its bars.
  android: { adjustMarginsForEdgeToEdge: 'auto' },
  plugins: { CapacitorHttp: { enabled: true } },
}

export default config
