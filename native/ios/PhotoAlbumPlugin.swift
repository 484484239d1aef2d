import Capacitor
import Photos

@objc(PhotoAlbumPlugin)
public class PhotoAlbumPlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhotoAlbumPlugin"
    public let jsName = "PhotoAlbum"
    public let pluginMethods: [CAPPluginMethod] = [CAPPluginMethod(name: "save", returnType: CAPPluginReturnPromise)]

    @objc func save(_ call: CAPPluginCall) {
        guard let picture = Data(base64Encoded: call.getString("base64") ?? "") else { return call.reject("Not a picture") }
        PHPhotoLibrary.requestAuthorization(for: .addOnly) { status in
            guard status == .authorized || status == .limited else { return call.reject("No access to the album") }
            PHPhotoLibrary.shared().performChanges({
                let options = PHAssetResourceCreationOptions()
                options.originalFilename = call.getString("fileName")
                PHAssetCreationRequest.forAsset().addResource(with: .photo, data: picture, options: options)
            }, completionHandler: { isSaved, error in
                if isSaved { call.resolve() } else { call.reject(error?.localizedDescription ?? "Not saved") }
            })
        }
    }
}
