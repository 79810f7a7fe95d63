export default {
  appId: 'com.norv.verify',
  appName: 'Norv云验证',
  webDir: 'dist',
  backgroundColor: '#F8F8F8',
  plugins: {
    // Requests go through the phone, which knows no foreign origins.
    CapacitorHttp: { enabled: true },
    Keyboard: { resize: 'native' },
    // The first page takes it away; this is for one that never comes.
    SplashScreen: { launchShowDuration: 5000 },
    // As in index.html; known from the start, the page doesn't jump.
    SystemBars: { initialViewportFitValueHint: 'cover' },
  },
}
