#import <Capacitor/Capacitor.h>

CAP_PLUGIN(KeychainPlugin, "Keychain",
  CAP_PLUGIN_METHOD(readToken, CAPPluginReturnPromise);
  CAP_PLUGIN_METHOD(writeToken, CAPPluginReturnPromise);
  CAP_PLUGIN_METHOD(removeToken, CAPPluginReturnPromise);
)
