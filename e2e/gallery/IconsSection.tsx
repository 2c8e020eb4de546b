/*
 * Draws the icons of the app with their names beneath, in groups for the registry, the attachment
 * kinds and the raw drawings, plus a few message states. The groups are read from the registries'
 * own keys, so a new entry appears without a change here.
 */
import { View } from 'react-native';
import {
  ATTACHMENT_ICON_CONFIG,
  AttachmentIcon,
  Glyph,
  type GlyphName,
  ICON_REGISTRY,
  Icon,
  type IconName,
  MessageExpirationIcon,
  ReplyStateIcons,
} from '@/ui/icons';
import { GLYPHS } from '@/ui/icons/drawings';
import { Typography } from '@/ui/typography';

/**
 * In milliseconds, to match Date.now(): 0.5 hours becomes 1,800,000.
 */
const HOUR = 3_600_000;

function Grid({ children }: { children: React.ReactNode }) {
  return <View style={{ flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 }}>{children}</View>;
}

/**
 * The fixed width keeps the columns of a grid aligned however long a name is.
 */
function Named({ name, children }: { name: string; children: React.ReactNode }) {
  return (
    <View style={{ width: 72, alignItems: 'center', gap: 4 }}>
      {children}
      <Typography variant="caption" align="center" style={{ fontSize: 9, lineHeight: 11 }}>
        {name}
      </Typography>
    </View>
  );
}

/**
 * Object.keys is typed as string[], hence the casts to the name types. An attachment kind is
 * passed as if it were a file name. The expiry times are counted from the moment of rendering,
 * half an hour, 5 and 50 hours ahead, so a later render moves them along.
 */
export function IconsSection() {
  return (
    <>
      <Typography variant="h3">Registry</Typography>
      <Grid>
        {Object.keys(ICON_REGISTRY).map((name) => (
          <Named key={name} name={name}>
            <Icon name={name as IconName} />
          </Named>
        ))}
      </Grid>
      <Typography variant="h3">Attachments</Typography>
      <Grid>
        {Object.keys(ATTACHMENT_ICON_CONFIG).map((kind) => (
          <Named key={kind} name={kind}>
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
              <AttachmentIcon fileName={kind} width={32} height={32} />
              <AttachmentIcon fileName={kind} variant="compact" />
            </View>
          </Named>
        ))}
      </Grid>
      <Typography variant="h3">Message states</Typography>
      <View style={{ flexDirection: 'row', gap: 12, alignItems: 'center' }}>
        {[0.5, 5, 50].map((hours) => (
          <MessageExpirationIcon key={hours} expiredAt={Date.now() + hours * HOUR} />
        ))}
        <ReplyStateIcons answered forwarded />
        <ReplyStateIcons forwarded />
      </View>
      <Typography variant="h3">All drawings</Typography>
      <Grid>
        {Object.keys(GLYPHS).map((name) => (
          <Named key={name} name={name}>
            <Glyph name={name as GlyphName} />
          </Named>
        ))}
      </Grid>
    </>
  );
}
