package client.phone;

import android.content.Intent;
import android.net.Uri;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

@CapacitorPlugin(name = "OutsideApps")
public class OutsideApps extends Plugin {

    /** Opens a URL only in the app with this package name, so that a shop's link doesn't end up in the browser. */
    @PluginMethod
    public void open(PluginCall call) {
        String address = call.getString("address");
        String app = call.getString("app");
        if (address == null || app == null) {
            call.reject("It takes an address and an app");
            return;
        }
        Intent intent = new Intent(Intent.ACTION_VIEW, Uri.parse(address));
        intent.setPackage(app);
        intent.setFlags(Intent.FLAG_ACTIVITY_NEW_TASK);
        boolean opened = true;
        try {
            getContext().startActivity(intent);
        } catch (RuntimeException refused) {
            opened = false;
        }
        call.resolve(new JSObject().put("opened", opened));
    }
}
