import { read, readConfiguration, readKept, showFirstContent } from './show_first_content';

void showFirstContent({
  screen: /^#\/widget\/(\w+)\/wine_clubs$/,
  ask: id => {
    const config = readConfiguration();
    return Promise.all([
      config.then(({ colorScheme }) => colorScheme),
      // The clubs of a chain are for all its stores.
      config.then(({ currentMerchant, merchantId = id }) => read(`wine_clubs/${currentMerchant?.chain?.id ?? merchantId}.json`)),
      readKept(`merchants/${id}.json`, { without_root_container: true }),
    ]);
  },
  growingWidget: 'WineClub',
});
