/*
 * Shows the input fields with their labels, icons, errors and special forms. Several are
 * controlled by state kept here, and two lines of text with test IDs reveal what the code and seed
 * phrase inputs report back.
 */
import { useState } from 'react';
import { Pressable, View } from 'react-native';
import { Glyph } from '@/ui/icons';
import { CodeInput, CredentialAutofillAnchor, EmailInput, Input, SeedPhraseInput } from '@/ui/inputs';
import { Typography } from '@/ui/typography';

export function InputsSection() {
  // Also steers the Search field: typing exactly "wrong" as the name puts an error there, and any
  // other text clears it.
  const [name, setName] = useState('');
  const [password, setPassword] = useState('correct horse');
  // Two digits to begin with show the first code input partly filled.
  const [code, setCode] = useState('12');
  // Set by onComplete and not worked out from the code's length, so the text shows what the input
  // itself reported.
  const [completed, setCompleted] = useState('');
  const [phrase, setPhrase] = useState('');
  // The phrase is not checked here; the flag stays false until the input reports otherwise through
  // onValidChange.
  const [isValid, setValid] = useState(false);
  return (
    <View style={{ gap: 8 }}>
      <Input label="Name" optional placeholder="Your name" value={name} onChangeText={setName} />
      <Input
        label="Search"
        placeholder="Search"
        rightIcon={<Glyph name="search" />}
        rightIconLabel="Search"
        error={name === 'wrong' ? 'This name is taken. Choose another one.' : ''}
      />
      <Input label="Fixed" value="Cannot be changed" editable={false} error="Still told" />
      <CredentialAutofillAnchor username="anna" />
      <Input label="Password" isPassword value={password} onChangeText={setPassword} error="Wrong password" />
      <Input
        label="Code"
        rightElement={
          <Pressable accessibilityRole="button" style={{ paddingHorizontal: 12 }}>
            <Typography weight="600">Send</Typography>
          </Pressable>
        }
      />
      <EmailInput label="Email" info="You can change it later" />
      <EmailInput label="Recovery email" domain="" error="Enter a whole address" />
      <CodeInput value={code} onChange={setCode} onComplete={setCompleted} />
      <Typography testID="completed">{`Completed: ${completed}`}</Typography>
      <CodeInput value="123456" onChange={setCode} hasError clipboardAutofill={false} />
      <SeedPhraseInput value={phrase} onChangeText={setPhrase} onValidChange={setValid} />
      <Typography testID="phrase">{isValid ? 'Valid' : 'Not valid'}</Typography>
      <Input label="Note" multiline numberOfLines={3} placeholder="Several lines" />
    </View>
  );
}
