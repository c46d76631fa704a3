# The WeChat plugin imports the module `WechatOpenSDK`. The pod of that name is a bare library without one; another pod of
# the same maker has it, and comes in its place.
Pod::Spec.new do |s|
  s.name = 'WechatOpenSDK'
  s.version = '2.0'
  s.summary = 'WeChat for the plugin that imports it as a module'
  s.license = 'UNLICENSED'
  s.homepage = 'https://tovalen.invalid'
  s.author = 'Tovalen'
  s.source = { :git => 'https://tovalen.invalid/tovalen.git', :tag => s.version.to_s }
  s.platform = :ios
  s.dependency 'WechatOpenSDK-XCFramework', '~> 2.0'
end
