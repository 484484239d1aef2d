/* Runs before the app, in whatever browser: written in the oldest JavaScript. */
(function () {
  if (!window.CSS || !CSS.supports || !CSS.supports('aspect-ratio', '1')) {
    var ownAddress = document.querySelector('script[src$="floor.js"]').src
    return location.replace(ownAddress.replace('floor.js', 'outdated.html'))
  }

  /* What came to browsers between 2021 and 2023. */
  function add(owner, functions) {
    for (var name in functions) {
      if (!owner[name]) Object.defineProperty(owner, name, { value: functions[name], writable: true, configurable: true })
    }
  }
  function at(place) {
    place = Math.trunc(place) || 0
    return this[place < 0 ? this.length + place : place]
  }
  add(Object, { hasOwn: function (owner, name) { return Object.prototype.hasOwnProperty.call(owner, name) } })
  add(String.prototype, { at: at })
  add(Array.prototype, {
    at: at,
    findLastIndex: function (test, self) {
      var place = this.length - 1
      while (place >= 0 && !test.call(self, this[place], place, this)) place--
      return place
    },
    findLast: function (test, self) { return this[this.findLastIndex(test, self)] },
    toReversed: function () { return this.slice().reverse() },
    toSorted: function (compare) { return this.slice().sort(compare) },
    toSpliced: function () {
      var copy = this.slice()
      copy.splice.apply(copy, arguments)
      return copy
    },
    with: function (place, value) {
      var copy = this.slice()
      copy[place < 0 ? copy.length + place : place] = value
      return copy
    },
  })

  /* An iPhone counts its browser's own bars among 100vh, and would cover the foot of each page with them. */
  if (!CSS.supports('height', '1dvh')) {
    var root = document.documentElement
    var measure = function () { root.style.setProperty('--view-height', root.clientHeight + 'px') }
    addEventListener('resize', measure)
    measure()
  }

  if (!('inert' in HTMLElement.prototype)) {
    Object.defineProperty(HTMLElement.prototype, 'inert', {
      get: function () { return this.hasAttribute('inert') },
      set: function (isInert) { this.toggleAttribute('inert', Boolean(isInert)) },
      configurable: true,
    })
    document.head.appendChild(document.createElement('style')).sheet
      .insertRule('[inert], [inert] * { pointer-events: none !important; user-select: none }', 0)
  }
})()
