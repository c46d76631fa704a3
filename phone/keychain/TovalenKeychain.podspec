require 'json'

package = JSON.parse(File.read(File.join(__dir__, 'package.json')))

Pod::Spec.new do |s|
  s.name = 'TovalenKeychain'
  s.version = package['version']
  s.summary = package['description']
  s.license = package['license']
  s.homepage = 'https://tovalen.invalid'
  s.author = 'Tovalen'
  s.source = { :git => 'https://tovalen.invalid/tovalen.git', :tag => s.version.to_s }
  s.source_files = 'ios/*.m'
  s.ios.deployment_target = '15.0'
  s.dependency 'Capacitor'
  s.static_framework = true
end
