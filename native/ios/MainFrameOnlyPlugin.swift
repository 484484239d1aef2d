import Capacitor
import WebKit

/// The kit lets every framed page call plugins, a partner's too. This one has no functions; it stands before all others.
@objc(MainFrameOnlyPlugin)
public class MainFrameOnlyPlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "MainFrameOnlyPlugin"
    public let jsName = "MainFrameOnly"
    public let pluginMethods: [CAPPluginMethod] = []

    private weak var kit: WKScriptMessageHandler?

    override public func load() {
        guard let webView, let kit = webView.navigationDelegate as? WKScriptMessageHandler else { return }
        self.kit = kit
        let messages = webView.configuration.userContentController
        messages.removeScriptMessageHandler(forName: "bridge")
        messages.add(self, name: "bridge")
    }
}

extension MainFrameOnlyPlugin: WKScriptMessageHandler {
    public func userContentController(_ messages: WKUserContentController, didReceive message: WKScriptMessage) {
        if message.frameInfo.isMainFrame { kit?.userContentController(messages, didReceive: message) }
    }
}
