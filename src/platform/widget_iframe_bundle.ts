import { installAnalyticsDispatcher } from './analytics/analytics_dispatcher';
import { installSarvik } from './client/sarvik';
import { installAnalytics } from './runtime/facades';
import { startInnerFrame } from './runtime/inner_frame';
import { installUtilities } from './runtime/install_utilities';
import { installMessages } from './runtime/messages';
import { installRemoteFunction } from './runtime/remote_function';
import { installStorageProvider } from './runtime/storage_provider';
import { guardSignIn } from './runtime/sign_in_guard';

guardSignIn(installSarvik());
installAnalyticsDispatcher();
installUtilities();
installMessages();
installRemoteFunction();
installAnalytics();
installStorageProvider();
startInnerFrame();
