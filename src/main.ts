import { h } from 'vue'
import { isWebSite } from './common/addresses'
import { followClock } from './common/clock'
import { askServiceClock, launch } from './common/launch'
import { endLoan } from './common/members/lender'
import { followOtherTabs, leaveOthersPages, startMembers } from './common/members/tab'
import { tellRefusal } from './common/refusals'
import { $Sensors } from './common/analytics/sensors'
import { tellOrdersChanged } from './common/orderNews'
import { createStore } from './common/store'
import { keepLastSearch, startTrips, tripFor } from './common/trip'
import { browserAddressBar } from './kit/web/addressBar'
import LoadingOverlay from './components/loading/LoadingOverlay.vue'
import { keepPagesInTab } from './kit/draft'
import { report, setErrorHandler } from './kit/errors'
import { showAgain, startPages } from './kit/page'
import PageStack from './kit/frame/PageStack.vue'
import { phone } from './kit/phone'
import { keepAboveKeyboard, keepPlain } from './kit/phone/keyboard'
import { startUnlessWithin } from './kit/web/host'
import { isMissingFile, offerReload, watchVersion } from './kit/web/newVersion'
import { nameOwnSites } from './kit/web/ownSites'
import { createApp } from './kit/web/translation'
import { keepToOwnEdition } from './mixins/member/ownEdition'
import { fetchAhead, loadPage } from './pageLoader'
import { entryPage, routes } from './routes'
import './styles/first.css'

const app = createApp(() => [h(PageStack, { loadPage }), h(LoadingOverlay)]).use(createStore())

setErrorHandler(error => isMissingFile(error) ? offerReload() : tellRefusal(error))
app.config.errorHandler = report
addEventListener('unhandledrejection', event => report(event.reason))

startUnlessWithin(() => {
  if (phone.system) void import('./kit/phone/native').then(({ startNative }) => startNative())
  void launch()
  startTrips()
  // On a new day, and when its last night is over, the page reads again what it shows, as when the user comes back to the app.
  followClock({ onSet: askServiceClock, onNewDay: showAgain })
  startMembers()
  nameOwnSites(isWebSite)
  followOtherTabs()
  startPages({
    routes,
    entryPage,
    matterOf: tripFor,
    addressBar: browserAddressBar(),
    onPageView() {
      endLoan()
      keepToOwnEdition().catch(() => {})
      $Sensors.pageViewTrack()
    },
    onPageClosed({ hasWebView }) {
      // Rides, meals and payments are also made on web pages.
      if (hasWebView) tellOrdersChanged()
    },
  })
  keepPagesInTab()
  keepLastSearch()
  leaveOthersPages()
  const frame = document.getElementById('app')!
  app.mount(frame)
  keepAboveKeyboard(frame)
  keepPlain()
  fetchAhead()
  watchVersion()
})
