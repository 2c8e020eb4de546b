import { Component, type PropsWithChildren, type RefObject } from 'react';
import { View } from 'react-native';

interface KeptPlaceProps extends PropsWithChildren {
  /** Names what stands above. While it stays the same, whoever reads moves things himself. */
  above: string;
  view: RefObject<View | null>;
  /** Its content has moved down so far within the window, from this place, and nobody has seen it yet. */
  onMoved: (distance: number, topInWindow: number) => void;
}

/** Tells how far what it holds was pushed when something came or went above it: only a class is asked before that. */
export class KeptPlace extends Component<KeptPlaceProps> {
  override getSnapshotBeforeUpdate({ above }: KeptPlaceProps): number | null {
    return above === this.props.above ? null : this.getTop();
  }

  override componentDidUpdate(_props: KeptPlaceProps, _state: unknown, before: number | null): void {
    const now = before === null ? null : this.getTop();
    if (before !== null && now !== null && now !== before) this.props.onMoved(now - before, before);
  }

  override render() {
    return (
      <View ref={this.props.view} collapsable={false}>
        {this.props.children}
      </View>
    );
  }

  private getTop(): number | null {
    const view = this.props.view.current as (View & { getBoundingClientRect?: () => DOMRect }) | null;
    return view?.getBoundingClientRect?.().top ?? null;
  }
}
