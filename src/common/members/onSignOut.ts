const listeners: (() => void)[] = []

/** For a module that keeps something of the member in a variable of its own: `onSignOut(() => answers.clear())`. */
export const onSignOut = (forget: () => void) => void listeners.push(forget)

export const tellSignOut = () => listeners.forEach(forget => forget())
