/*
 * Draws a folder's white icon on a coloured rounded tile, with a sheen that fades from the top.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { FolderIcon } from '@/mail/folders';
import { getFolderConfig } from '@/mail/folders/folderModel';
import { SafeLinearGradient } from '@/ui/controls';

const LIGHT_FROM_ABOVE = ['rgba(255, 255, 255, 0.25)', 'rgba(255, 255, 255, 0)'];

interface FolderIconTileProps {
  name: string;
  size?: number;
}

export const FolderIconTile = memo(function FolderIconTile({ name, size = 26 }: FolderIconTileProps) {
  // Corners and icon know two sizes only: up to 26 they are 6 and 16, above that 14 and 27. A tile
  // of 48 therefore gets a 27 icon.
  const isLarge = size > 26;
  return (
    <View
      style={[
        styles.tile,
        {
          width: size,
          height: size,
          borderRadius: isLarge ? 14 : 6,
          backgroundColor: getFolderConfig(name).darkTile ? '#232D48' : '#5882FF',
        },
      ]}
    >
      <SafeLinearGradient colors={LIGHT_FROM_ABOVE} style={StyleSheet.absoluteFill} />
      <FolderIcon folder={name} color="#FFFFFF" size={isLarge ? 27 : 16} />
    </View>
  );
});

/**
 * Clipping keeps the gradient inside the rounded corners.
 */
const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
