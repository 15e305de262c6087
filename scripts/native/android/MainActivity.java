package com.kestrova.app;

import android.content.Intent;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.PluginHandle;
import ee.forgr.capacitor.social.login.GoogleProvider;
import ee.forgr.capacitor.social.login.ModifiedMainActivityForSocialLoginPlugin;
import ee.forgr.capacitor.social.login.SocialLoginPlugin;

/** Written by npm run native. Google's consent screen answers to the activity, and the sign-in plugin waits for that answer. */
public class MainActivity extends BridgeActivity implements ModifiedMainActivityForSocialLoginPlugin {

    @Override
    protected void onActivityResult(int request, int result, Intent answer) {
        super.onActivityResult(request, result, answer);
        boolean isConsent = request >= GoogleProvider.REQUEST_AUTHORIZE_GOOGLE_MIN && request < GoogleProvider.REQUEST_AUTHORIZE_GOOGLE_MAX;
        PluginHandle signIn = isConsent ? getBridge().getPlugin("SocialLogin") : null;
        if (signIn != null) ((SocialLoginPlugin) signIn.getInstance()).handleGoogleLoginIntent(request, answer);
    }

    @Override
    public void IHaveModifiedTheMainActivityForTheUseWithSocialLoginPlugin() {}
}
