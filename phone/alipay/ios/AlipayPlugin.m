#import <AlipaySDK/AlipaySDK.h>
@import Capacitor;

@interface AlipayPlugin : CAPPlugin
@property(nonatomic, strong, nullable) CAPPluginCall *waiting;
@end

@implementation AlipayPlugin

- (void)load {
  [NSNotificationCenter.defaultCenter addObserver:self
                                         selector:@selector(comeBack:)
                                             name:@"CapacitorOpenURLNotification"
                                           object:nil];
}

/// Opens Alipay with the order text that the back end signed, and answers with what Alipay reports.
- (void)pay:(CAPPluginCall *)call {
  NSString *orderInfo = call.options[@"orderInfo"];
  NSString *scheme = [[self getConfig] getString:@"scheme" :nil];
  if (![orderInfo isKindOfClass:NSString.class] || orderInfo.length == 0) {
    [call reject:@"orderInfo is missing" :nil :nil :nil];
    return;
  }
  if (scheme.length == 0) {
    [call reject:@"No URL scheme leads back to this app" :nil :nil :nil];
    return;
  }
  dispatch_async(dispatch_get_main_queue(), ^{
    [self.waiting reject:@"Another payment has begun" :nil :nil :nil];
    self.waiting = call;
    [AlipaySDK.defaultService payOrder:orderInfo
                            fromScheme:scheme
                              callback:^(NSDictionary *result) {
                                [self finish:result];
                              }];
  });
}

/// Alipay opens this app again with the result in the address.
- (void)comeBack:(NSNotification *)notification {
  NSURL *url = [notification.object isKindOfClass:NSDictionary.class] ? notification.object[@"url"] : nil;
  if (![url.host isEqualToString:@"safepay"]) return;
  [AlipaySDK.defaultService processOrderWithPaymentResult:url
                                          standbyCallback:^(NSDictionary *result) {
                                            [self finish:result];
                                          }];
}

- (void)finish:(NSDictionary *)result {
  dispatch_async(dispatch_get_main_queue(), ^{
    CAPPluginCall *call = self.waiting;
    self.waiting = nil;
    [call resolve:result ?: @{}];
  });
}

@end
