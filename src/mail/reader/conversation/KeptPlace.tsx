import { Component, type PropsWithChildren, type RefObject } from 'react';
import { View } from 'react-native';

interface KeptPlaceProps extends PropsWithChildren {
  /**
   * Identifies what stands above. Only when it changes is the movement reported: otherwise the user caused it, for
   * example by unfolding a message.
   */
  above: string;
  view: RefObject<View | null>;
  /** The content has moved down by `distance`, from `topInWindow`. Called before the change is drawn. */
  onMoved: (distance: number, topInWindow: number) => void;
}

/**
 * Tells how far its content was pushed when something appeared or went away above it. A class, because only
 * `getSnapshotBeforeUpdate` can measure before the change.
 */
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
