package ee.forgr.capacitor_inappbrowser;

import android.content.Context;
import android.content.Intent;
import java.net.URISyntaxException;

/** A site's link to another app. */
final class OutsideLink {

    /** Opens only browsable activities: a link can set neither a component nor permission flags. Throws if no app handles it. */
    static void open(Context context, String address) throws URISyntaxException {
        Intent intent = Intent.parseUri(address, Intent.URI_INTENT_SCHEME);
        intent.addCategory(Intent.CATEGORY_BROWSABLE);
        intent.setComponent(null);
        intent.setSelector(null);
        intent.setFlags(Intent.FLAG_ACTIVITY_NEW_TASK);
        context.startActivity(intent);
    }
}
