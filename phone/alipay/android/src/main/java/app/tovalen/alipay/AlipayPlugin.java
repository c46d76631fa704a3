package app.tovalen.alipay;

import com.alipay.sdk.app.PayTask;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.util.Map;

@CapacitorPlugin(name = "Alipay")
public class AlipayPlugin extends Plugin {

    /** Opens Alipay with the order text that the back end signed, and answers with what Alipay reports. */
    @PluginMethod
    public void pay(PluginCall call) {
        String orderInfo = call.getString("orderInfo", "");
        if (orderInfo.isEmpty()) {
            call.reject("orderInfo is missing");
            return;
        }
        // It waits until the person has come back; the bridge's own thread serves the other plugins meanwhile.
        new Thread(() -> {
            try {
                JSObject answer = new JSObject();
                for (Map.Entry<String, String> entry : new PayTask(getActivity()).payV2(orderInfo, true).entrySet()) {
                    answer.put(entry.getKey(), entry.getValue());
                }
                call.resolve(answer);
            } catch (Exception error) {
                call.reject(String.valueOf(error.getMessage()), error);
            }
        }).start();
    }
}
