package example.qelvio.phone;

import static android.Manifest.permission.ACCESS_COARSE_LOCATION;
import static android.Manifest.permission.ACCESS_FINE_LOCATION;
import static android.Manifest.permission.CALL_PHONE;
import static android.Manifest.permission.CAMERA;
import static android.Manifest.permission.READ_CALENDAR;
import static android.Manifest.permission.READ_CONTACTS;
import static android.Manifest.permission.RECEIVE_BOOT_COMPLETED;
import static android.Manifest.permission.RECORD_AUDIO;
import static android.Manifest.permission.SEND_SMS;

import android.content.Intent;
import android.content.pm.PackageManager;
import android.net.Uri;
import android.provider.Settings;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import java.util.Map;

/** `requestPermissions` is inherited. What the app can ask for must stand here and in the manifest. */
@CapacitorPlugin(name = "PhonePermissions", permissions = {
    // From Android 12 on, the exact position can only be asked for together with the rough one.
    @Permission(alias = ACCESS_FINE_LOCATION, strings = { ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION }),
    @Permission(alias = CAMERA, strings = CAMERA),
    @Permission(alias = CALL_PHONE, strings = CALL_PHONE),
    @Permission(alias = READ_CALENDAR, strings = READ_CALENDAR),
    @Permission(alias = READ_CONTACTS, strings = READ_CONTACTS),
    @Permission(alias = RECEIVE_BOOT_COMPLETED, strings = RECEIVE_BOOT_COMPLETED),
    @Permission(alias = RECORD_AUDIO, strings = RECORD_AUDIO),
    @Permission(alias = SEND_SMS, strings = SEND_SMS)
})
public class PhonePermissionsPlugin extends Plugin {
    @Override
    public Map<String, PermissionState> getPermissionStates() {
        Map<String, PermissionState> states = super.getPermissionStates();
        // The rough position is enough to find the city.
        if (getContext().checkSelfPermission(ACCESS_COARSE_LOCATION) == PackageManager.PERMISSION_GRANTED) {
            states.put(ACCESS_FINE_LOCATION, PermissionState.GRANTED);
        }
        return states;
    }

    @PluginMethod
    public void openAppSettings(PluginCall call) {
        Uri app = Uri.fromParts("package", getContext().getPackageName(), null);
        getActivity().startActivity(new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app));
        call.resolve();
    }
}
