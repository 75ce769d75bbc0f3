import { keysUnder } from '../keys-under'

export const libraryKeys = {
  libraryOrganization: keysUnder('libraryOrganization'),
  canvasImages: keysUnder('canvasImages'),
}
