import { search } from '../steps.mjs'

/** The line index, with a search for each product. */
export default {
  ...search,
  open: [random => `/pages/product2.0/lineIndex?productType=${random.of([1, 5, 6])}`],
  page: 'pages/product2.0/lineIndex',
}
