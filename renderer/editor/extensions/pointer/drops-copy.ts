import { isMac } from '@pages/foundation/format/shortcuts'

/** Whether a drop copies instead of moving. */
export const dropsCopy = ({ altKey, ctrlKey }: DragEvent) => (isMac() ? altKey : ctrlKey)
