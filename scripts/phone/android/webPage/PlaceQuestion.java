package ee.forgr.capacitor_inappbrowser;

import android.Manifest;
import android.app.AlertDialog;
import android.content.Context;
import android.content.pm.PackageManager;
import android.net.Uri;
import android.webkit.GeolocationPermissions;
import java.util.HashMap;
import java.util.Map;

/** Asks the user before a site gets their location. The answer is remembered for that site until the web page is closed. */
final class PlaceQuestion {

    private final Context context;
    private final Map<String, Boolean> answers = new HashMap<>();
    private AlertDialog dialog;

    PlaceQuestion(Context context) {
        this.context = context;
    }

    void ask(String site, GeolocationPermissions.Callback callback) {
        // Always denied if the app itself has no location permission.
        Boolean answer = mayLocate() ? answers.get(site) : Boolean.FALSE;
        if (answer != null) {
            callback.invoke(site, answer, false);
            return;
        }
        dialog = new AlertDialog.Builder(context)
            .setMessage("是否允许“" + Uri.parse(site).getHost() + "”获取您的位置？")
            .setPositiveButton("允许", (question, button) -> keep(site, true, callback))
            .setNegativeButton("拒绝", (question, button) -> keep(site, false, callback))
            .setOnCancelListener(question -> callback.invoke(site, false, false))
            .show();
    }

    /** Closes the dialog when the site is closed or cancels its request. */
    void withdraw() {
        if (dialog != null) dialog.dismiss();
        dialog = null;
    }

    private void keep(String site, boolean allowed, GeolocationPermissions.Callback callback) {
        answers.put(site, allowed);
        callback.invoke(site, allowed, false);
    }

    private boolean mayLocate() {
        return has(Manifest.permission.ACCESS_COARSE_LOCATION) || has(Manifest.permission.ACCESS_FINE_LOCATION);
    }

    private boolean has(String permission) {
        return context.checkSelfPermission(permission) == PackageManager.PERMISSION_GRANTED;
    }
}
