/*
 * Lays the splash screen over a button that counts its presses, and prints the count and whether
 * the splash is still there. When the splash reports its end it is unmounted, which leaves the
 * button free.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { LottieSplashScreen } from '@/app/splash/LottieSplash';
import { Button } from '@/ui/controls';
import { Typography } from '@/ui/typography';

export function SplashSection() {
  const [presses, setPresses] = useState(0);
  const [isShown, setShown] = useState(true);
  return (
    <View style={{ height: 818 }}>
      <Button title="Beneath" onPress={() => setPresses(presses + 1)} />
      <Typography>{`${presses} presses, splash ${isShown ? 'shown' : 'gone'}`}</Typography>
      {isShown && <LottieSplashScreen appReady onFinish={() => setShown(false)} />}
    </View>
  );
}
