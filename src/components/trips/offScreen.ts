import type { InjectionKey, Ref } from 'vue'

/** A card tells its parts that the browser is not drawing it. */
export const offScreenKey: InjectionKey<Ref<boolean>> = Symbol('offScreen')
