package com.quorvel.tangxiaofan;

import android.content.pm.ActivityInfo;
import android.view.View;
import android.view.ViewGroup.LayoutParams;
import android.widget.FrameLayout;
import androidx.activity.OnBackPressedCallback;
import androidx.activity.result.contract.ActivityResultContracts.StartActivityForResult;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat.Type;
import androidx.core.view.WindowInsetsControllerCompat;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.BridgeWebChromeClient;

public class MainActivity extends BridgeActivity {

    @Override
    protected void load() {
        super.load();
        bridge.getWebView().setWebChromeClient(new FullScreen());
        // Android may end the app behind its album. The next start gets the chosen picture, and if nobody takes it here, the next
        // choice does, which crashes.
        for (int choice = 0; choice < 20; choice++) {
            getActivityResultRegistry().register("cap_activity_rq#" + choice, new StartActivityForResult(), (lost) -> {});
        }
    }

    /** Capacitor's own client closes a video's full screen at once. */
    private class FullScreen extends BridgeWebChromeClient {

        private final FrameLayout window = (FrameLayout) getWindow().getDecorView();
        private final WindowInsetsControllerCompat bars = WindowCompat.getInsetsController(getWindow(), window);
        private View video;
        private CustomViewCallback page;
        private int orientation;
        private final OnBackPressedCallback back = new OnBackPressedCallback(false) {
            @Override
            public void handleOnBackPressed() {
                page.onCustomViewHidden();
            }
        };

        FullScreen() {
            super(bridge);
            getOnBackPressedDispatcher().addCallback(MainActivity.this, back);
        }

        @Override
        public void onShowCustomView(View view, CustomViewCallback callback) {
            video = view;
            page = callback;
            window.addView(video, new LayoutParams(LayoutParams.MATCH_PARENT, LayoutParams.MATCH_PARENT));
            bars.setSystemBarsBehavior(WindowInsetsControllerCompat.BEHAVIOR_SHOW_TRANSIENT_BARS_BY_SWIPE);
            bars.hide(Type.systemBars());
            orientation = getRequestedOrientation();
            setRequestedOrientation(ActivityInfo.SCREEN_ORIENTATION_SENSOR);
            back.setEnabled(true);
        }

        @Override
        public void onHideCustomView() {
            window.removeView(video);
            bars.show(Type.systemBars());
            setRequestedOrientation(orientation);
            back.setEnabled(false);
        }
    }
}
