import Capacitor
import Security

@objc(SecureStorePlugin)
public class SecureStorePlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "SecureStorePlugin"
    public let jsName = "SecureStore"
    public let pluginMethods: [CAPPluginMethod] = ["keep", "read", "clear"].map { CAPPluginMethod(name: $0, returnType: CAPPluginReturnPromise) }

    private let allItems: [CFString: Any] = [kSecClass: kSecClassGenericPassword, kSecAttrService: "SecureStore"]

    private func item(_ call: CAPPluginCall) -> [CFString: Any] {
        var item = allItems
        item[kSecAttrAccount] = call.getString("name") ?? ""
        return item
    }

    @objc func keep(_ call: CAPPluginCall) {
        var entry = item(call)
        SecItemDelete(entry as CFDictionary)
        entry[kSecValueData] = Data((call.getString("text") ?? "").utf8)
        entry[kSecAttrAccessible] = kSecAttrAccessibleWhenUnlockedThisDeviceOnly
        if SecItemAdd(entry as CFDictionary, nil) == errSecSuccess { call.resolve() } else { call.reject("Not kept") }
    }

    @objc func read(_ call: CAPPluginCall) {
        var query = item(call)
        query[kSecReturnData] = true
        var found: CFTypeRef?
        SecItemCopyMatching(query as CFDictionary, &found)
        guard let data = found as? Data else { return call.resolve([:]) }
        call.resolve(["text": String(decoding: data, as: UTF8.self)])
    }

    @objc func clear(_ call: CAPPluginCall) {
        SecItemDelete(allItems as CFDictionary)
        call.resolve()
    }
}
