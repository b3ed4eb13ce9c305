package com.chengfeng.qinghe;

import android.content.Intent;
import android.os.Build;
import android.os.Bundle;
import android.os.Environment;
import androidx.activity.EdgeToEdge;
import androidx.core.view.ViewCompat;
import com.getcapacitor.BridgeActivity;
import java.io.File;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle state) {
        // Android reopens an app that it has ended with the link of its last start. At the gate of a car park, that would
        // register a second entry.
        boolean isFromHistory = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (state != null || isFromHistory) getIntent().setData(null);

        // The camera plug-in leaves every photo there for good, also those of identity cards. Only an app that Android has
        // ended behind the camera still needs one.
        if (state == null) empty(getExternalFilesDir(Environment.DIRECTORY_PICTURES));

        super.onCreate(state);
        // From Android 11 on, pages reach under the system's bars. Before, Capacitor miscounts the bars and the keyboard, so
        // Android itself keeps the page clear of them.
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.R) EdgeToEdge.enable(this);
        else ViewCompat.setOnApplyWindowInsetsListener(getWindow().getDecorView(), null);
    }

    private static void empty(File folder) {
        File[] files = folder == null ? null : folder.listFiles();
        if (files != null) for (File file : files) file.delete();
    }
}
