import { expect, test } from 'vitest'
import { faultsOf, readLevels } from './leastVersions.ts'

const project = { minSdk: 24, compileSdk: 36, ios: 15 }
const level = (name: string, value: number) =>
  `        ${name} project.hasProperty('${name}') ? rootProject.ext.${name} : ${value}\n`

test.each([
  [level('minSdkVersion', 24) + level('compileSdk =', 36), "s.ios.deployment_target = '15.0'", []],
  [level('minSdkVersion', 26), '', ['x needs Android SDK level 26; the project has 24.']],
  [
    'minSdk = rootProject.ext.minSdkVersion\n',
    "s.ios.deployment_target  = '15.5'",
    ['x needs iOS version 15.5; the project has 15.'],
  ],
])('a package that needs a newer system is named: %s %s', (gradle, podspec, faults) => {
  expect(faultsOf('x', readLevels(gradle, podspec), project)).toEqual(faults)
})
