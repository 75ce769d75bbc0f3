/*
 * Fills the gallery of a project without images: an invitation to upload on one side, and tabs
 * with ideas for what to collect on the other. The tabs are built from one table, and the upload
 * itself is left to the caller's callback.
 */
import BookOpen01Icon from '@hugeicons/core-free-icons/BookOpen01Icon'
import GlobeIcon from '@hugeicons/core-free-icons/GlobeIcon'
import Idea01Icon from '@hugeicons/core-free-icons/Idea01Icon'
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import SparklesIcon from '@hugeicons/core-free-icons/SparklesIcon'
import UserIcon from '@hugeicons/core-free-icons/UserIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useTranslation } from '@pages/foundation/texts/translate'

/**
 * Pairs of id and icon, in tab order. The id serves as the tab's value and as a part of its
 * translation keys: 'world' reads gallery.welcome.world.title and gallery.welcome.world.text. A
 * new entry therefore needs both texts.
 */
const IDEAS = [
  ['characters', UserIcon],
  ['world', GlobeIcon],
  ['inspiration', Idea01Icon],
  ['research', BookOpen01Icon],
] as const

/**
 * The table is mapped twice, since the triggers sit together inside the list while the contents
 * follow it. The default tab is named by its id, so renaming 'characters' in the table means
 * changing it there too.
 */
export function GalleryEmptyState({ onUpload }: { readonly onUpload: () => void }) {
  const { t } = useTranslation()
  return (
    <div className="flex h-full flex-wrap content-center items-end justify-center gap-12 overflow-y-auto p-8">
      <div className="grid w-80 justify-items-start gap-3">
        <span className="flex text-muted-foreground">
          <LineIcon icon={Image01Icon} size={32} />
          <LineIcon icon={SparklesIcon} size={14} />
        </span>
        <h2 className="font-serif text-xl font-medium">{t('gallery.welcome.title')}</h2>
        <p className="text-base text-pretty text-muted-foreground">
          {t('gallery.welcome.description')}
        </p>
        <Button size="sm" onClick={onUpload}>
          {t('gallery.welcome.upload')}
        </Button>
      </div>
      <Tabs defaultValue="characters" className="h-40 w-104 gap-4">
        <TabsList variant="line">
          {IDEAS.map(([id]) => (
            <TabsTrigger key={id} value={id}>
              {t(`gallery.welcome.${id}.title`)}
            </TabsTrigger>
          ))}
        </TabsList>
        {IDEAS.map(([id, icon]) => (
          <TabsContent key={id} value={id}>
            <h3 className="mb-1 flex items-center gap-2 font-semibold">
              <LineIcon icon={icon} />
              {t(`gallery.welcome.${id}.title`)}
            </h3>
            <p className="text-base text-pretty text-muted-foreground">
              {t(`gallery.welcome.${id}.text`)}
            </p>
          </TabsContent>
        ))}
      </Tabs>
    </div>
  )
}
