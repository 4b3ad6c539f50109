import 'react-native-get-random-values';
import '@/platform/start/globals';
// Before the navigator, which would hear a browser's "back" first.
import '@/app/navigation/useCloseAtBack';
import { registerRootComponent } from 'expo';
import { App } from '@/app/App';
import { keepDoubleTapsTogether } from '@/platform/start/doubleTaps';
import { keepPhoneWidth } from '@/platform/start/phoneWidth';

keepDoubleTapsTogether();
keepPhoneWidth();
registerRootComponent(App);
