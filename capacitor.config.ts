export default {
  appId: 'com.norv.verify',
  appName: 'Norv云验证',
  webDir: 'dist',
  backgroundColor: '#F8F8F8',
  plugins: {
    // Requests go through the phone, which knows no foreign origins.
    CapacitorHttp: { enabled: true },
    Keyboard: { resize: 'native' },
    SplashScreen: { launchAutoHide: true, launchShowDuration: 0 },
    StatusBar: { overlaysWebView: true },
  },
}
