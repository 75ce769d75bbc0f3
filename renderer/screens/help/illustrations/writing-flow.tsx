/** `source` is one line of steps with arrows between them. */
export const WritingFlow = ({ source }: { readonly source: string }) => (
  <ol className="help-flow">
    {source
      .split('→')
      .map(step => step.trim())
      .filter(Boolean)
      .map((step, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the steps of one text never move
        <li key={at}>{step}</li>
      ))}
  </ol>
)
