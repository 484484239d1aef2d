package example.qelvio.phone;

import android.content.Context;
import android.content.SharedPreferences;
import android.security.keystore.KeyGenParameterSpec;
import android.security.keystore.KeyProperties;
import android.util.Base64;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.nio.charset.StandardCharsets;
import java.security.Key;
import java.security.KeyStore;
import javax.crypto.Cipher;
import javax.crypto.KeyGenerator;
import javax.crypto.spec.GCMParameterSpec;

/** Texts are encrypted with a key that never leaves the phone's key store. */
@CapacitorPlugin(name = "SecureStore")
public class SecureStorePlugin extends Plugin {
    private static final String NAME = "SecureStore";
    private static final String CIPHER = "AES/GCM/NoPadding";

    private SharedPreferences entries() {
        return getContext().getSharedPreferences(NAME, Context.MODE_PRIVATE);
    }

    private Key key() throws Exception {
        KeyStore keys = KeyStore.getInstance("AndroidKeyStore");
        keys.load(null);
        if (keys.containsAlias(NAME)) return keys.getKey(NAME, null);
        KeyGenerator generator = KeyGenerator.getInstance(KeyProperties.KEY_ALGORITHM_AES, "AndroidKeyStore");
        generator.init(new KeyGenParameterSpec.Builder(NAME, KeyProperties.PURPOSE_ENCRYPT | KeyProperties.PURPOSE_DECRYPT)
            .setBlockModes(KeyProperties.BLOCK_MODE_GCM)
            .setEncryptionPaddings(KeyProperties.ENCRYPTION_PADDING_NONE)
            .build());
        return generator.generateKey();
    }

    @PluginMethod
    public void keep(PluginCall call) {
        try {
            Cipher cipher = Cipher.getInstance(CIPHER);
            cipher.init(Cipher.ENCRYPT_MODE, key());
            byte[] sealed = cipher.doFinal(call.getString("text").getBytes(StandardCharsets.UTF_8));
            String entry = Base64.encodeToString(cipher.getIV(), Base64.NO_WRAP) + " " + Base64.encodeToString(sealed, Base64.NO_WRAP);
            entries().edit().putString(call.getString("name"), entry).apply();
            call.resolve();
        } catch (Exception error) {
            call.reject("Not kept", error);
        }
    }

    @PluginMethod
    public void read(PluginCall call) {
        String entry = entries().getString(call.getString("name"), null);
        JSObject found = new JSObject();
        try {
            if (entry != null) {
                String[] parts = entry.split(" ");
                Cipher cipher = Cipher.getInstance(CIPHER);
                cipher.init(Cipher.DECRYPT_MODE, key(), new GCMParameterSpec(128, Base64.decode(parts[0], Base64.NO_WRAP)));
                found.put("text", new String(cipher.doFinal(Base64.decode(parts[1], Base64.NO_WRAP)), StandardCharsets.UTF_8));
            }
            call.resolve(found);
        } catch (Exception error) {
            call.reject("Not readable", error);
        }
    }

    @PluginMethod
    public void clear(PluginCall call) {
        entries().edit().clear().apply();
        call.resolve();
    }
}
