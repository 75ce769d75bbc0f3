import { Component, type ReactNode } from 'react'

type Props = {
  readonly children: ReactNode
  /** Rendered instead of a failed part; `tryAgain` renders that again. */
  readonly fallback: (tryAgain: () => void, error: unknown) => ReactNode
  /** A changed key means other content, so it is rendered again. */
  readonly resetKey?: unknown
}

type State = { readonly hasFailed: boolean; readonly error?: unknown; readonly resetKey: unknown }

/** Keeps an error while rendering one part from unmounting the whole window. */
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
