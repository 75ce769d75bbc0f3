import { Button } from '@pages/foundation/kit/button'
import { Component, type ReactNode } from 'react'

type Props = {
  readonly children: ReactNode
  /** Another key is another text, which deserves another try. */
  readonly resetKey?: unknown
}

type State = { readonly hasFailed: boolean; readonly resetKey: unknown }

/** Keeps a text that cannot be drawn from taking the whole page along. */
export class EditorErrorBoundary extends Component<Props, State> {
  override state: State = { hasFailed: false, resetKey: this.props.resetKey }

  static getDerivedStateFromError = () => ({ hasFailed: true })

  static getDerivedStateFromProps({ resetKey }: Props, state: State): Partial<State> | null {
    return resetKey === state.resetKey ? null : { hasFailed: false, resetKey }
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children
    return (
      <section role="alert" className="grid max-w-prose justify-items-start gap-2 p-8 text-base">
        <h2 className="font-serif text-lg">This editor couldn’t be loaded.</h2>
        <p>
          Your workspace is still available. Try reopening the editor; if this keeps happening, use
          version history to recover this document.
        </p>
        <Button variant="secondary" onClick={() => this.setState({ hasFailed: false })}>
          Try again
        </Button>
      </section>
    )
  }
}
