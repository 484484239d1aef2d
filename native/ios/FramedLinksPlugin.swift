import Capacitor
import UIKit
import WebKit

/// The kit opens other apps only from the app's own window. The pages of payment services, which lead to their apps, stand in a frame.
@objc(FramedLinksPlugin)
public class FramedLinksPlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "FramedLinksPlugin"
    public let jsName = "FramedLinks"
    public let pluginMethods: [CAPPluginMethod] = []

    override public func shouldOverrideLoad(_ navigationAction: WKNavigationAction) -> NSNumber? {
        guard navigationAction.targetFrame?.isMainFrame == false, let url = navigationAction.request.url, let scheme = url.scheme,
              !WKWebView.handlesURLScheme(scheme), webView?.configuration.urlSchemeHandler(forURLScheme: scheme) == nil
        else { return nil }
        UIApplication.shared.open(url)
        return true
    }
}
