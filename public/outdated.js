/* In the phone apps, the splash screen lies over every page until it is told to go. */
var plugins = window.Capacitor && window.Capacitor.Plugins
if (plugins && plugins.SplashScreen) plugins.SplashScreen.hide()
