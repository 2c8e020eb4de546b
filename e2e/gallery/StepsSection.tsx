/*
 * Walks through five steps of the sign-in and recovery flows inside one frame, with a number in
 * state that picks the step to draw. The callbacks that complete a step or choose another way all
 * lead to the next number, whatever was chosen. The frame gets a back handler from the second step
 * on. Typed passwords go to the console and have no effect on the order.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { DeviceAccount } from '@/accounts/types';
import { InformationStep } from '@/auth/sharedSteps/InformationStep';
import { InvitationExpiredStep } from '@/auth/sharedSteps/InvitationExpiredStep';
import { PasswordStep } from '@/auth/sharedSteps/PasswordStep';
import { SeedPhraseStep } from '@/auth/sharedSteps/SeedPhraseStep';
import { AccountStep } from '@/auth/signIn/steps/AccountStep';
import { AuthFrame } from '@/auth/wizard/AuthFrame';
import { KeyboardProvider } from '@/platform/keyboardRoom';

/**
 * The step takes a list of words, so the text is split at its spaces into twelve entries.
 */
const phrase = 'orbit lemon candle shadow maple ticket velvet harbor puzzle random timber quieter'.split(' ');

const account = (fullName: string, mainAddress: string): DeviceAccount => ({
  userId: mainAddress,
  fullName,
  mainAddress,
  isEnterpriseUser: !mainAddress.endsWith('@vorlix.example'),
  addedAt: 1,
});
const accounts = [
  account('Alice Hart', 'alice@vorlix.example'),
  account('Maximiliana Lundqvist-Andersson', 'mia@acme.example'),
  account('', 'bob@vorlix.example'),
];

/** Steps of signing in and recovering that are rarely reached, one after another. */
export function StepsSection() {
  const [step, setStep] = useState(0);
  // Counts from the step of the current render, so two calls before the next render move on by one
  // only. After the last step the number becomes 5, no step matches, and the frame stays empty
  // with a way back.
  const next = () => setStep(step + 1);
  return (
    <KeyboardProvider>
      <View style={{ height: 818, margin: -16 }}>
        <AuthFrame onBack={step > 0 ? () => setStep(step - 1) : undefined}>
          {step === 0 && (
            <AccountStep accounts={accounts} canAddAccount onSelectAccount={next} onAnotherAccount={next} />
          )}
          {step === 1 && <InvitationExpiredStep onCreatePrivateEmail={next} onHaveTemporaryPassword={next} />}
          {step === 2 && (
            <PasswordStep
              username="alice"
              onPasswordChange={console.info}
              onConfirmPasswordChange={console.info}
              onNext={next}
            />
          )}
          {step === 3 && <InformationStep onNext={next} />}
          {step === 4 && (
            <SeedPhraseStep
              email="alice@vorlix.example"
              seedPhrase={phrase}
              onComplete={next}
              onUseOwnSeedPhrase={next}
            />
          )}
        </AuthFrame>
      </View>
    </KeyboardProvider>
  );
}
