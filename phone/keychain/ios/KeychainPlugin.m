#import <Security/Security.h>
@import Capacitor;

/// Keeps the token of the login on this phone alone: no backup takes it to another one.
@interface KeychainPlugin : CAPPlugin
@end

@implementation KeychainPlugin

- (NSMutableDictionary *)item {
  NSMutableDictionary *item = [NSMutableDictionary dictionary];
  item[(__bridge id)kSecClass] = (__bridge id)kSecClassGenericPassword;
  item[(__bridge id)kSecAttrService] = @"tovalen";
  item[(__bridge id)kSecAttrAccount] = @"token";
  return item;
}

- (void)readToken:(CAPPluginCall *)call {
  NSMutableDictionary *item = [self item];
  item[(__bridge id)kSecReturnData] = @YES;
  CFTypeRef found = NULL;
  OSStatus status = SecItemCopyMatching((__bridge CFDictionaryRef)item, &found);
  NSData *data = CFBridgingRelease(found);
  if (status != errSecSuccess && status != errSecItemNotFound) {
    [self refuse:call status:status];
    return;
  }
  NSString *value = data ? [[NSString alloc] initWithData:data encoding:NSUTF8StringEncoding] : nil;
  [call resolve:value ? @{@"value" : value} : @{}];
}

- (void)writeToken:(CAPPluginCall *)call {
  NSString *value = call.options[@"value"];
  if (![value isKindOfClass:NSString.class]) {
    [call reject:@"value is missing" :nil :nil :nil];
    return;
  }
  NSMutableDictionary *item = [self item];
  SecItemDelete((__bridge CFDictionaryRef)item);
  item[(__bridge id)kSecValueData] = [value dataUsingEncoding:NSUTF8StringEncoding];
  item[(__bridge id)kSecAttrAccessible] = (__bridge id)kSecAttrAccessibleAfterFirstUnlockThisDeviceOnly;
  OSStatus status = SecItemAdd((__bridge CFDictionaryRef)item, NULL);
  if (status != errSecSuccess) {
    [self refuse:call status:status];
    return;
  }
  [call resolve:@{}];
}

- (void)removeToken:(CAPPluginCall *)call {
  SecItemDelete((__bridge CFDictionaryRef)[self item]);
  [call resolve:@{}];
}

- (void)refuse:(CAPPluginCall *)call status:(OSStatus)status {
  [call reject:[NSString stringWithFormat:@"keychain:fail %d", (int)status] :nil :nil :nil];
}

@end
