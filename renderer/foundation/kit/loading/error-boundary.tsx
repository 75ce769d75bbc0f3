import { Component, type ReactNode } from 'react'

type Props = {
  readonly children: ReactNode
  /** What stands in the place of a part that failed; it can be drawn again. */
  readonly fallback: (tryAgain: () => void, error: unknown) => ReactNode
  /** Another key is another content, which deserves another try. */
  readonly resetKey?: unknown
}

type State = { readonly hasFailed: boolean; readonly error?: unknown; readonly resetKey: unknown }

/** Keeps a part that cannot be drawn from taking the whole window along. */
export class ErrorBoundary extends Component<Props, State> {
  override state: State = { hasFailed: false, resetKey: this.props.resetKey }

  static getDerivedStateFromError = (error: unknown) => ({ hasFailed: true, error })

  static getDerivedStateFromProps({ resetKey }: Props, state: State): Partial<State> | null {
    return resetKey === state.resetKey ? null : { hasFailed: false, resetKey }
  }

  private readonly tryAgain = () => this.setState({ hasFailed: false })

  override render() {
    return this.state.hasFailed
      ? this.props.fallback(this.tryAgain, this.state.error)
      : this.props.children
  }
}
