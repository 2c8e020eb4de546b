import { useState } from 'react';
import { Button } from '@/ui/controls';
import { Input } from '@/ui/inputs';
import { StepPage } from '../../wizard/StepPage';

interface BackupCodeStepProps {
  error?: string;
  isLoading: boolean;
  onEdit: () => void;
  onSubmit: (code: string) => void;
  onBack: () => void;
}

export function BackupCodeStep({ error, isLoading, onEdit, onSubmit, onBack }: BackupCodeStepProps) {
  const [text, setText] = useState('');
  const code = text.trim();
  const submit = () => {
    if (code !== '') onSubmit(code);
  };
  return (
    <StepPage
      title="Enter a backup code"
      subtitle="Use one of the codes saved when a security key was added"
      footer={
        <>
          <Button title="Sign in" fullWidth disabled={code === ''} loading={isLoading} onPress={submit} />
          <Button title="Back" variant="secondary" fullWidth onPress={onBack} />
        </>
      }
    >
      <Input
        label="Backup code"
        placeholder="Enter a backup code"
        value={text}
        onChangeText={(typed) => {
          setText(typed);
          onEdit();
        }}
        error={error}
        autoCapitalize="none"
        autoFocus
        blurOnSubmit={false}
        importantForAutofill="no"
        onSubmitEditing={submit}
        returnKeyType="go"
        spellCheck={false}
      />
    </StepPage>
  );
}
