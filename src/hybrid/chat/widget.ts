type Command = ['onready', () => void] | ['config', object] | ['open']
/** Until the service's script has come, commands wait in `a`. */
type Widget = ((...command: Command) => void) & { a?: Command[] }

const host = window as unknown as { ysf: Widget }

/** Loads the chat service's script and opens its window over the page. */
export function openWidget(src: string, config: object): Promise<void> {
  host.ysf = (...command) => void (host.ysf.a ??= []).push(command)
  return new Promise((resolve, reject) => {
    function success() {
      host.ysf('open')
      resolve()
    }
    host.ysf('onready', () => host.ysf('config', { ...config, success, error: reject }))
    document.head.append(Object.assign(document.createElement('script'), { src, onerror: reject }))
    setTimeout(reject, 20_000)
  })
}
