import AVFoundation
import Capacitor
import Contacts
import CoreLocation
import EventKit
import Photos
import UserNotifications

/// Only reads: iOS asks by itself when a function is first used.
@objc(PhonePermissionsPlugin)
public class PhonePermissionsPlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhonePermissionsPlugin"
    public let jsName = "PhonePermissions"
    public let pluginMethods: [CAPPluginMethod] = [CAPPluginMethod(name: "authorisation", returnType: CAPPluginReturnPromise)]

    @objc func authorisation(_ call: CAPPluginCall) {
        func tell(_ state: Int) { call.resolve(["state": state]) }

        switch call.getString("permission") ?? "" {
        case "location": tell(Int(CLLocationManager().authorizationStatus.rawValue))
        case "camera": tell(AVCaptureDevice.authorizationStatus(for: .video).rawValue)
        case "album":
            // Access to chosen pictures is enough to upload them.
            let status = PHPhotoLibrary.authorizationStatus(for: .readWrite)
            tell((status == .limited ? PHAuthorizationStatus.authorized : status).rawValue)
        case "record": tell(Int(AVAudioSession.sharedInstance().recordPermission.rawValue))
        case "push":
            UNUserNotificationCenter.current().getNotificationSettings { settings in
                let status = settings.authorizationStatus
                tell(status == .denied ? 0 : status.rawValue)
            }
        case "contact": tell(CNContactStore.authorizationStatus(for: .contacts).rawValue)
        case "calendar": tell(EKEventStore.authorizationStatus(for: .event).rawValue)
        case "memo": tell(EKEventStore.authorizationStatus(for: .reminder).rawValue)
        default: call.reject("No such permission")
        }
    }
}
