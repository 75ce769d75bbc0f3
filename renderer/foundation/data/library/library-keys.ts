/*
 * Query keys of library data, which take no id.
 */
import { keysUnder } from '../keys-under'

export const libraryKeys = {
  libraryOrganization: keysUnder('libraryOrganization'),
  overviewBackground: keysUnder('overviewBackground'),
  canvasImages: keysUnder('canvasImages'),
}
