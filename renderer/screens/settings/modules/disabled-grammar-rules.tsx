/*
 * Lists the grammar rules switched off for one project, inside an accordion, with a button to
 * restore each. The rules are worked out from the preferences query on every render, and a restore
 * is sent as a mutation. Nothing is taken off the list here, so a restored rule disappears once
 * the query holds the new overrides.
 */
import {
  grammarRuleName,
  useGrammarPreferences,
  useSetHarperRule,
} from '@pages/foundation/data/spelling/grammar-preferences'
import {
  Accordion,
  AccordionContent,
  AccordionItem,
  AccordionTrigger,
} from '@pages/foundation/kit/accordion'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'

/** The grammar rules that were switched off from an underline, each with its way back. */
export function DisabledGrammarRules({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const { data, isPending, isError, refetch } = useGrammarPreferences(projectId)
  // One mutation serves all rows, so a restore in progress locks every button. Its failure shows
  // the same message as a failed load, but without the retry button, which only loads the
  // preferences again.
  const restore = useSetHarperRule()
  // While nothing has loaded this yields no rows. The notice about having no disabled rules also
  // asks for `data`, so it does not appear during loading.
  const overrides = data?.ruleOverrides ?? {}
  // An override of false means switched off: `{ A: false, B: true }` lists just `A`, and a rule
  // without an entry is left out.
  const rules = Object.keys(overrides).filter(rule => !overrides[rule])
  return (
    <Accordion className="mt-3 rounded-md bg-muted px-3 text-xs">
      <AccordionItem value="disabled-rules">
        <AccordionTrigger className="text-xs">{t('editor.harper.disabledRules')}</AccordionTrigger>
        <AccordionContent className="grid gap-1">
          {isPending && <p role="status">{t('editor.harper.loadingPreferences')}</p>}
          {data && rules.length === 0 && (
            <p className="text-muted-foreground">{t('editor.harper.noDisabledRules')}</p>
          )}
          {rules.map(rule => (
            <div key={rule} className="flex items-center justify-between gap-2">
              <span className="wrap-anywhere">{grammarRuleName(rule)}</span>
              <Button
                variant="ghost"
                size="xs"
                aria-label={t('editor.harper.restoreRule', { rule })}
                disabled={restore.isPending}
                onClick={() => restore.mutate({ projectId, rule, disabled: false })}
              >
                {t('common.restore')}
              </Button>
            </div>
          ))}
          {(isError || restore.isError) && (
            <p role="alert" className="text-destructive">
              {t('editor.harper.preferencesError')}
            </p>
          )}
          {isError && (
            <Button
              variant="ghost"
              size="xs"
              className="justify-self-start"
              onClick={() => refetch()}
            >
              {t('common.retry')}
            </Button>
          )}
        </AccordionContent>
      </AccordionItem>
    </Accordion>
  )
}
