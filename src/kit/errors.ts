type ErrorHandler = (error: unknown) => void

let handler: ErrorHandler = error => console.error(error)

/** Whatever an operation does not handle itself ends in this one handler, which the app sets. */
export function setErrorHandler(newHandler: ErrorHandler) {
  handler = newHandler
}

export function report(error: unknown) {
  handler(error)
}
