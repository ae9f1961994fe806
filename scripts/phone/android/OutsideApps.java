package client.phone;

import android.content.Intent;
import android.net.Uri;
import androidx.core.content.FileProvider;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;
import java.util.function.Supplier;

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
        start(call, () -> new Intent(Intent.ACTION_VIEW, Uri.parse(address)).setPackage(app));
    }

    /** Opens the phone's installer with a downloaded package: a path or a file URL in the cache folder. */
    @PluginMethod
    public void install(PluginCall call) {
        String path = call.getString("path");
        if (path == null) {
            call.reject("It takes a path");
            return;
        }
        start(call, () -> {
            File file = new File(path.startsWith("file:") ? Uri.parse(path).getPath() : path);
            Uri address = FileProvider.getUriForFile(getContext(), getContext().getPackageName() + ".fileprovider", file);
            return new Intent(Intent.ACTION_VIEW)
                .setDataAndType(address, "application/vnd.android.package-archive")
                .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
        });
    }

    private void start(PluginCall call, Supplier<Intent> intent) {
        boolean opened = true;
        try {
            getContext().startActivity(intent.get().addFlags(Intent.FLAG_ACTIVITY_NEW_TASK));
        } catch (RuntimeException refused) {
            opened = false;
        }
        call.resolve(new JSObject().put("opened", opened));
    }
}
