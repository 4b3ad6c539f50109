import 'react-native-get-random-values';
import '@/platform/start/globals';
import { registerRootComponent } from 'expo';
import { App } from '@/app/App';
import { keepDoubleTapsTogether } from '@/platform/start/doubleTaps';

keepDoubleTapsTogether();
registerRootComponent(App);
