import type { SearchContentProps } from '../types';

export function SearchContent(_props: SearchContentProps) {
  return null;
}
