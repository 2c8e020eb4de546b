import { Text } from 'react-native';
import { Circle, Path } from '@/platform/svg';
import { Drawing } from '@/ui/icons';
import type { AliasRecord } from '../types';
import { getSign } from './aliasOrder';

/** The colours of each mask: face, eyes. */
const MASKS = [
  ['#5F7CFF', '#E6EBFF'],
  ['#F0779B', '#FFE8EF'],
  ['#2BB673', '#DDF8EA'],
  ['#F5A300', '#FFF1D2'],
  ['#9B5DE5', '#F0E5FF'],
  ['#13A8B8', '#DBF6F9'],
  ['#E4572E', '#FFE6DF'],
  ['#3D5A80', '#E0EAF5'],
  ['#C0398B', '#FBE1F1'],
  ['#6A994E', '#EAF4E1'],
  ['#8D6E63', '#F4EAE6'],
  ['#455A64', '#E4ECEF'],
] as const;

const FACES = [
  'M3 8c3-2.4 6.2-1.8 9 0 2.8-1.8 6-2.4 9 0 .4 5.6-2 10-5.2 10-1.8 0-2.6-1.8-3.8-1.8S10 18 8.2 18C5 18 2.6 13.6 3 8z',
  'M2.5 6.5c3.4 1 6.4.2 9.5.2s6.1.8 9.5-.2c-.2 5-1.7 10.5-5.5 10.5-2 0-2.6-1.6-4-1.6S10 17 8 17c-3.8 0-5.3-5.5-5.5-10.5z',
  'M12 3.5c4.7 0 8 3 8 7.5 0 5.2-4 9.5-8 9.5S4 16.2 4 11c0-4.5 3.3-7.5 8-7.5z',
];

interface AliasTypeIconProps {
  alias: AliasRecord;
  /** The alias's position in the list on screen, so that neighbours get different pictures. */
  index: number;
  size?: number;
}

/** An emoji for a short address, a mask for any other. */
export function AliasTypeIcon({ alias, index, size = 24 }: AliasTypeIconProps) {
  if (alias.addressType === 'short-alias') {
    return (
      <Text allowFontScaling={false} style={{ fontSize: size, lineHeight: size }}>
        {getSign(index)}
      </Text>
    );
  }
  const [face, eyes] = MASKS[index % MASKS.length]!;
  return (
    <Drawing width={size} height={size} viewBox="0 0 24 24">
      <Path d={FACES[index % FACES.length]} fill={face} />
      <Circle cx={8.2} cy={11} r={1.9} fill={eyes} />
      <Circle cx={15.8} cy={11} r={1.9} fill={eyes} />
    </Drawing>
  );
}
