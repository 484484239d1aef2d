/** How the two pages on which travellers are chosen differ. */
export const generations = {
  current: {
    /** Sends the trip and its applications, instead of the form's certificate condition. */
    sendsTrip: false,
    /** The sales role, a fixed application and the flight's certificate tips count. */
    heedsRoles: true,
    /** A tap on a row with a message toasts it. */
    toastsMessage: false,
    /** Also a certificate that the booking does not take. */
    takesAnyCertificate: false,
  },
  older: {
    sendsTrip: true,
    heedsRoles: false,
    toastsMessage: true,
    takesAnyCertificate: true,
  },
}
