import type { CustomFont, CustomFontFace } from '@shared/typography/custom-fonts'
import { useEffect, useState } from 'react'

async function isUsable({ url }: CustomFontFace): Promise<boolean> {
  if (!url) return false
  return new FontFace('probe', `url("${url}")`).load().then(Boolean, () => false)
}

/** The file names of the font faces that the browser rejects. It would silently show a fallback font. */
export function useDamagedFaces({ faces }: CustomFont): readonly string[] {
  const [damaged, setDamaged] = useState<readonly string[]>([])
  useEffect(() => {
    let isCurrent = true
    void Promise.all(faces.map(isUsable)).then(usable => {
      if (isCurrent) setDamaged(faces.filter((_, at) => !usable[at]).map(face => face.fileName))
    })
    return () => {
      isCurrent = false
    }
  }, [faces])
  return damaged
}
