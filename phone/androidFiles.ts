import { WECHAT_ACTIVITIES } from './projectChanges.ts'

/** Android source files that the generated project lacks, or has in another form. */
const XML = '<?xml version="1.0" encoding="utf-8"?>\n'
const ANDROID = 'xmlns:android="http://schemas.android.com/apk/res/android"'

const javaFiles = (appId: string) => {
  const folder = `java/${appId.replaceAll('.', '/')}`
  const answers = WECHAT_ACTIVITIES.map((name) => [
    `${folder}/wxapi/${name}.java`,
    `package ${appId}.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class ${name} extends WechatResponseActivity {}
`,
  ])
  return {
    ...Object.fromEntries(answers),
    [`${folder}/MainActivity.java`]: `package ${appId};

import android.os.Build;
import android.os.Bundle;
import android.view.WindowManager;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // WeChat's library remembers its id and would start with the app. Without consent it waits for a tap.
        String consent = getSharedPreferences("CapacitorStorage", MODE_PRIVATE).getString("privacyConsent", "");
        if (!"true".equals(consent)) {
            getSharedPreferences("CapacitorWechatConfig", MODE_PRIVATE).edit().clear().apply();
        }
        EdgeToEdge.enable(this);
        super.onCreate(savedInstanceState);
        if (Build.VERSION.SDK_INT >= 33) setRecentsScreenshotEnabled(false);
    }

    // Android's list of apps shows no write-off codes or identity numbers, though people may take pictures of them. Older
    // systems know only a ban on both: it holds while the app is left.
    @Override
    public void onPause() {
        if (Build.VERSION.SDK_INT < 33) getWindow().addFlags(WindowManager.LayoutParams.FLAG_SECURE);
        super.onPause();
    }

    @Override
    public void onResume() {
        super.onResume();
        if (Build.VERSION.SDK_INT < 33) getWindow().clearFlags(WindowManager.LayoutParams.FLAG_SECURE);
    }
}
`,
  }
}

/** The mark in a turning ring: what people see until the first page stands. */
const launchIcon = (mark: string, color: string) => `${XML}<animated-vector ${ANDROID}
    xmlns:aapt="http://schemas.android.com/aapt">
    <aapt:attr name="android:drawable">
        <vector android:width="288dp" android:height="288dp" android:viewportWidth="1024" android:viewportHeight="1024">
            <group android:pivotX="512" android:pivotY="512" android:scaleX="0.4" android:scaleY="0.4">
                <path android:fillColor="${color}" android:fillType="evenOdd" android:pathData="${mark}" />
            </group>
            <group android:name="ring" android:pivotX="512" android:pivotY="512">
                <path android:strokeColor="${color}" android:strokeWidth="18" android:strokeLineCap="round"
                    android:pathData="M512,232 A280,280 0 0 1 792,512" />
            </group>
        </vector>
    </aapt:attr>
    <target android:name="ring">
        <aapt:attr name="android:animation">
            <objectAnimator android:propertyName="rotation" android:valueFrom="0" android:valueTo="360"
                android:duration="900" android:repeatCount="infinite"
                android:interpolator="@android:anim/linear_interpolator" />
        </aapt:attr>
    </target>
</animated-vector>
`

const adaptiveIcon = `${XML}<adaptive-icon ${ANDROID}>
    <background android:drawable="@drawable/ic_launcher_background" />
    <foreground android:drawable="@mipmap/ic_launcher_foreground" />
</adaptive-icon>
`

const iconGround = ([from, to]: string[]) => `${XML}<shape ${ANDROID}>
    <gradient android:angle="315" android:startColor="${from}" android:endColor="${to}" />
</shape>
`

const DOMAINS = ['root', 'file', 'database', 'sharedpref', 'external']

const nothing = [...DOMAINS, ...DOMAINS.slice(0, 4).map((domain) => `device_${domain}`)]
  .map((domain) => `\n        <exclude domain="${domain}" path="." />`)
  .join('')

/** Neither a backup nor a new phone gets anything. */
const extractionRules = `${XML}<data-extraction-rules>
    <cloud-backup>${nothing}
    </cloud-backup>
    <device-transfer>${nothing}
    </device-transfer>
</data-extraction-rules>
`

const colorsOf = (icon: string) => [...icon.matchAll(/stop-color="(#\w+)"/g)].map(([, color]) => color)
const marksOf = (icon: string) =>
  [...icon.matchAll(/<path[^>]*\sclass="mark"[^>]*\sd="([^"]+)"/g)].map(([, mark]) => mark)

/** What an icon lacks from which all others can be made, in one sentence. */
export const faultOfIcon = (icon: string) => {
  const missing = [
    icon.includes('viewBox="0 0 1024 1024"') ? [] : 'viewBox="0 0 1024 1024"',
    icon.includes('class="ground"') ? [] : 'a rect with class="ground"',
    colorsOf(icon).length === 2 ? [] : 'exactly two stop-color="#…"',
    marksOf(icon).length === 1 ? [] : 'exactly one path with class="mark" before its d',
  ].flat()
  if (missing.length) return `public/icon.svg needs ${missing.join(', ')}.`
}

/** Files under `app/src/main`; their colours and the mark come from the icon. */
export const androidFiles = (appId: string, icon: string): Record<string, string> => {
  const colors = colorsOf(icon)
  const [mark] = marksOf(icon)
  return {
    ...javaFiles(appId),
    'res/xml/data_extraction_rules.xml': extractionRules,
    'res/drawable/launch_icon.xml': launchIcon(mark, colors[1]),
    'res/drawable/ic_launcher_background.xml': iconGround(colors),
    'res/mipmap-anydpi-v26/ic_launcher.xml': adaptiveIcon,
    'res/mipmap-anydpi-v26/ic_launcher_round.xml': adaptiveIcon,
  }
}
