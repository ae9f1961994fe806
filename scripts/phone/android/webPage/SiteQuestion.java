package ee.forgr.capacitor_inappbrowser;

import android.Manifest;
import android.app.AlertDialog;
import android.content.Context;
import android.content.pm.PackageManager;
import android.net.Uri;
import android.webkit.GeolocationPermissions;
import android.webkit.PermissionRequest;
import java.util.Arrays;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.function.Consumer;

/**
 * Asks the user before a site gets their location, the camera or the microphone. The answer is remembered for that site until the web page
 * is closed.
 */
final class SiteQuestion {

    private final Context context;
    private final Map<String, Boolean> answers = new HashMap<>();
    private AlertDialog placeDialog;
    private AlertDialog captureDialog;

    SiteQuestion(Context context) {
        this.context = context;
    }

    /** Always denies if the app itself has no location permission. */
    void askForPlace(String site, GeolocationPermissions.Callback callback) {
        if (!has(Manifest.permission.ACCESS_COARSE_LOCATION) && !has(Manifest.permission.ACCESS_FINE_LOCATION)) {
            callback.invoke(site, false, false);
            return;
        }
        placeDialog = ask(Uri.parse(site), "获取您的位置", allowed -> callback.invoke(site, allowed, false));
    }

    /** Runs `allow` if the user agrees, and when the site asks for something else. */
    void askForCapture(PermissionRequest request, Runnable allow) {
        List<String> wanted = Arrays.asList(request.getResources());
        boolean camera = wanted.contains(PermissionRequest.RESOURCE_VIDEO_CAPTURE);
        boolean microphone = wanted.contains(PermissionRequest.RESOURCE_AUDIO_CAPTURE);
        if (!camera && !microphone) {
            allow.run();
            return;
        }
        String what = camera && microphone ? "使用摄像头和麦克风" : camera ? "使用摄像头" : "使用麦克风";
        captureDialog = ask(request.getOrigin(), what, allowed -> {
            if (allowed) allow.run();
            else request.deny();
        });
    }

    void withdrawPlace() {
        if (placeDialog != null) placeDialog.dismiss();
        placeDialog = null;
    }

    void withdrawCapture() {
        if (captureDialog != null) captureDialog.dismiss();
        captureDialog = null;
    }

    private AlertDialog ask(Uri site, String what, Consumer<Boolean> answer) {
        String key = site + what;
        Boolean known = answers.get(key);
        if (known != null) {
            answer.accept(known);
            return null;
        }
        Consumer<Boolean> keep = allowed -> {
            answers.put(key, allowed);
            answer.accept(allowed);
        };
        return new AlertDialog.Builder(context)
            .setMessage("是否允许“" + site.getHost() + "”" + what + "？")
            .setPositiveButton("允许", (dialog, button) -> keep.accept(true))
            .setNegativeButton("拒绝", (dialog, button) -> keep.accept(false))
            .setOnCancelListener(dialog -> answer.accept(false))
            .show();
    }

    private boolean has(String permission) {
        return context.checkSelfPermission(permission) == PackageManager.PERMISSION_GRANTED;
    }
}
