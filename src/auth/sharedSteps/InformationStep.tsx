/*
 * Explains in three boxes what losing the seed phrase means, and goes on through onNext when the
 * user presses the button. The legal links below it share one path: a press handler gives openPage
 * a path, and a link that fails to open ends in an error toast, without leaving the step.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { openLink } from '@/accounts/leavingApp';
import { OUTAGE_TEXT } from '@/api/outage';
import { VORLIX_LANDING_URL } from '@/deployment/hosts';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { StepPage } from '../wizard/StepPage';

/**
 * Failures end here, because the press handlers drop the promise and a rejection would go
 * unhandled.
 */
async function openPage(path: string): Promise<void> {
  try {
    // The two parts are joined as they stand, so the path brings its own leading slash.
    await openLink(VORLIX_LANDING_URL + path);
  } catch {
    showErrorToast(OUTAGE_TEXT);
  }
}

const handleOpenTerms = () => void openPage('/terms-of-service');
const handleOpenPrivacy = () => void openPage('/privacy-policy');

export function InformationStep({ onNext }: { onNext: () => void }) {
  return (
    <StepPage
      title="Seed Phrase is your key"
      footer={
        <>
          <Button title="I understand Seed Phrase's importance" fullWidth onPress={onNext} />
          <LegalNotice />
        </>
      }
    >
      <View style={styles.boxes}>
        <InformationBox symbol="🔑">
          <Typography>
            Seed phrase is <Typography weight="600">the only way to restore</Typography> access to your
            account in case you lose your password.
          </Typography>
        </InformationBox>
        <InformationBox symbol="🚨">
          <Typography>We can't help you to regain access to your account if you lose Seed Phrase.</Typography>
        </InformationBox>
        <InformationBox symbol="🔒">
          <Typography>Save the words of the phrase in the correct order and keep it private.</Typography>
        </InformationBox>
      </View>
    </StepPage>
  );
}

/**
 * The symbol is only decoration, hence aria-hidden: the message has to be complete in the
 * children.
 */
function InformationBox({ symbol, children }: { symbol: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.box, { backgroundColor: colors.bgSurface }]}>
      <Typography aria-hidden style={styles.symbol}>
        {symbol}
      </Typography>
      {children}
    </View>
  );
}

/**
 * The links are nested inside a text element, so that they and the "&" flow as one centred line.
 */
function LegalNotice() {
  const { colors } = useTheme();
  // "as const" keeps the role as the literal 'link'. Widened to string, it would no longer fit the
  // accessibilityRole prop when spread.
  const link = { color: colors.textPrimary, accessibilityRole: 'link', style: styles.link } as const;
  return (
    <View style={styles.legal}>
      <Typography variant="body2" color={colors.textSecondary} align="center">
        By proceeding, you accept
      </Typography>
      <Typography variant="body2" color={colors.textSecondary} align="center">
        <Typography variant="body2" {...link} onPress={handleOpenTerms}>
          Terms of Service
        </Typography>
        {' & '}
        <Typography variant="body2" {...link} onPress={handleOpenPrivacy}>
          Privacy Policy
        </Typography>
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  boxes: { gap: 12 },
  box: { gap: 8, padding: 16, borderRadius: 16 },
  symbol: { fontSize: 28, lineHeight: 36 },
  legal: { gap: 2, paddingVertical: 8 },
  link: { textDecorationLine: 'underline' },
});
