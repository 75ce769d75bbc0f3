import { isMac } from '@pages/foundation/format/shortcuts'

/** Whether what is dragged stays where it is, and a copy is dropped. */
export const dropsCopy = ({ altKey, ctrlKey }: DragEvent) => (isMac() ? altKey : ctrlKey)
