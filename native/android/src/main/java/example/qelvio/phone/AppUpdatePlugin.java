package example.qelvio.phone;

import android.app.Activity;
import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.content.pm.PackageInfo;
import android.net.Uri;
import androidx.activity.result.ActivityResult;
import androidx.core.content.FileProvider;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.ActivityCallback;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.URL;
import javax.net.ssl.HttpsURLConnection;

/** A rejection without a code is a failed download. */
@CapacitorPlugin(name = "AppUpdate")
public class AppUpdatePlugin extends Plugin {
    @PluginMethod
    public void install(PluginCall call) {
        // All plugins share one thread, which a download would hold up.
        new Thread(() -> {
            File file = new File(getContext().getCacheDir(), "update.apk");
            try {
                download(new URL(call.getString("address")), file);
                handOver(call, file);
            } catch (Exception error) {
                file.delete();
                call.reject("Not downloaded", error);
            }
        }).start();
    }

    private void download(URL address, File file) throws IOException {
        if (!address.getProtocol().equals("https")) throw new IOException("Not over https");
        // It follows no redirect that leaves https.
        HttpsURLConnection connection = (HttpsURLConnection) address.openConnection();
        connection.setConnectTimeout(15_000);
        connection.setReadTimeout(30_000);
        try (InputStream from = connection.getInputStream(); OutputStream to = new FileOutputStream(file)) {
            if (connection.getResponseCode() != 200) throw new IOException("Answered " + connection.getResponseCode());
            long size = connection.getContentLength(), done = 0, told = 0;
            byte[] piece = new byte[65_536];
            for (int length; (length = from.read(piece)) != -1; ) {
                to.write(piece, 0, length);
                done += length;
                long percent = size > 0 ? done * 100 / size : 0;
                if (percent > told) notifyListeners("progress", new JSObject().put("percent", percent));
                told = percent;
            }
        } finally {
            connection.disconnect();
        }
    }

    /** Most phones end the app as they replace it; elsewhere the old version would go on. */
    @PluginMethod
    public void restart(PluginCall call) {
        Intent launch = getContext().getPackageManager().getLaunchIntentForPackage(getContext().getPackageName());
        if (launch != null) getContext().startActivity(Intent.makeRestartActivityTask(launch.getComponent()));
        Runtime.getRuntime().exit(0);
    }

    private void handOver(PluginCall call, File file) {
        // Under our own name the installer takes only what is signed with our key; any other it would install beside us.
        String ownName = getContext().getPackageName();
        PackageInfo offered = getContext().getPackageManager().getPackageArchiveInfo(file.getPath(), 0);
        if (offered == null || !ownName.equals(offered.packageName)) {
            file.delete();
            call.reject("不是本应用的安装包", "PACKAGE");
            return;
        }
        Uri content = FileProvider.getUriForFile(getContext(), ownName + ".fileprovider", file);
        Intent installer = new Intent(Intent.ACTION_INSTALL_PACKAGE, content)
            .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION)
            .putExtra(Intent.EXTRA_RETURN_RESULT, true);
        getActivity().runOnUiThread(() -> {
            try {
                startActivityForResult(call, installer, "installerLeft");
            } catch (ActivityNotFoundException error) {
                call.reject("无法打开安装程序", "INSTALLER");
            }
        });
    }

    @ActivityCallback
    private void installerLeft(PluginCall call, ActivityResult result) {
        if (call == null) return;
        if (result.getResultCode() != Activity.RESULT_FIRST_USER) {
            call.resolve(new JSObject().put("isInstalled", result.getResultCode() == Activity.RESULT_OK));
            return;
        }
        int code = result.getData() == null ? 0 : result.getData().getIntExtra("android.intent.extra.INSTALL_RESULT", 0);
        call.reject("系统未能安装此版本", String.valueOf(code));
    }
}
