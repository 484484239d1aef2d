package example.qelvio.phone;

import android.Manifest;
import android.content.ContentResolver;
import android.content.ContentValues;
import android.net.Uri;
import android.os.Build;
import android.provider.MediaStore.Images.Media;
import android.util.Base64;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import java.io.OutputStream;

@CapacitorPlugin(name = "PhotoAlbum", permissions = @Permission(alias = "storage", strings = Manifest.permission.WRITE_EXTERNAL_STORAGE))
public class PhotoAlbumPlugin extends Plugin {
    @PluginMethod
    public void save(PluginCall call) {
        // From Android 10 on, adding a picture needs no permission.
        if (Build.VERSION.SDK_INT >= 29 || getPermissionState("storage") == PermissionState.GRANTED) write(call);
        else requestPermissionForAlias("storage", call, "write");
    }

    @PermissionCallback
    private void write(PluginCall call) {
        ContentResolver album = getContext().getContentResolver();
        ContentValues entry = new ContentValues();
        entry.put(Media.DISPLAY_NAME, call.getString("fileName"));
        entry.put(Media.MIME_TYPE, "image/png");
        Uri picture = null;
        try {
            picture = album.insert(Media.EXTERNAL_CONTENT_URI, entry);
            try (OutputStream file = album.openOutputStream(picture)) {
                file.write(Base64.decode(call.getString("base64"), Base64.DEFAULT));
            }
            call.resolve();
        } catch (Exception error) {
            if (picture != null) album.delete(picture, null, null);
            call.reject("Not saved", error);
        }
    }
}
