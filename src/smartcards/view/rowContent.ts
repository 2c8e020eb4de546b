import type { IconName } from '@/ui/icons';
import { formatWallClock } from '../trips/tripDates';
import type { SmartCard } from '../types';

/** The texts and actions on the row of a card. */
export interface RowContent {
  typeLabel?: { icon: IconName; text: string };
  title: string;
  /** True for a code, which people read here and type in elsewhere. */
  largeTitle?: boolean;
  subtitle?: string;
  copyValue?: string;
  /** The label of the button, which opens `url` or else copies `copyValue`. */
  actionLabel?: string;
  url?: string;
}

const withName = (type: string, name: string | undefined) => (name ? `${type} · ${name}` : type);

/** Returns `undefined` for a card without a row, such as a trip. */
export function describeRow(card: SmartCard): RowContent | undefined {
  switch (card.kind) {
    case 'otp':
      return {
        typeLabel: { icon: 'smart-code', text: 'Verification code' },
        title: card.code,
        largeTitle: true,
        copyValue: card.code,
        actionLabel: 'Copy',
      };
    case 'parcel': {
      const arrival = formatWallClock(card.expectedArrival);
      return {
        typeLabel: { icon: 'smart-package', text: withName('Package', card.carrier) },
        title: card.trackingNumber || 'Track your package',
        subtitle: arrival && `Arrives by ${arrival}`,
        copyValue: card.trackingNumber || undefined,
        actionLabel: 'Track',
        url: card.url,
      };
    }
    case 'order':
      if (!card.orderNumber && !card.merchant) return undefined;
      return {
        typeLabel: { icon: 'smart-order', text: withName('Order', card.merchant) },
        title: card.orderNumber ? `#${card.orderNumber}` : 'Your order',
        subtitle: card.total,
        copyValue: card.orderNumber,
        actionLabel: card.url && 'View',
        url: card.url,
      };
    case 'action':
      return { title: card.label, subtitle: `Opens ${card.host}`, actionLabel: 'Open', url: card.url };
    default:
      return undefined;
  }
}
