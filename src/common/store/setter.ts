/** Makes the actions of a store that only replace one field: `const set = setter<State>()`, `setPlaceType: set('placeType')`. */
export const setter = <State extends object>() => <Key extends keyof State>(key: Key) =>
  function (this: State, value: State[Key]) { this[key] = value }
