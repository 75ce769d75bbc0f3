/*
 * Writes a byte count as KB or MB: 1536 gives `1.50 KB`, null or 0 the "unknown" text.
 */
import { translate } from '@pages/foundation/texts/translate'

export function formatImageFileSize(bytes: number | null): string {
  if (!bytes) return translate('gallery.imageDialog.unknown')
  const kilobytes = bytes / 1024
  return kilobytes > 1024 ? `${(kilobytes / 1024).toFixed(2)} MB` : `${kilobytes.toFixed(2)} KB`
}
