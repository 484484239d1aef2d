/** A till's receipt. */
export const voucherPicture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120" width="600" height="600">
<rect width="120" height="120" fill="#dfe3ea"/><path d="M30 12h60v96l-10-6-10 6-10-6-10 6-10-6-10 6z" fill="#fff"/>
<path d="M46 28h28M40 46h40M40 58h40M40 70h24M62 86h18" stroke="#a9aeb6" stroke-width="4" stroke-linecap="round"/></svg>`
