import Capacitor
import WebKit

@objc(ApiCookiesPlugin)
public class ApiCookiesPlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "ApiCookiesPlugin"
    public let jsName = "ApiCookies"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "read", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "write", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "remove", returnType: CAPPluginReturnPromise)
    ]

    @objc func read(_ call: CAPPluginCall) {
        withCookies(of: call) { _, _, cookies in
            let pairs = cookies.map { ($0.name, $0.value) }
            call.resolve(["cookies": Dictionary(pairs, uniquingKeysWith: { _, last in last })])
        }
    }

    @objc func write(_ call: CAPPluginCall) {
        withCookies(of: call) { store, host, _ in
            let given = call.getObject("cookies") ?? [:]
            let cookies = given.compactMap { name, value in
                HTTPCookie(properties: [.name: name, .value: value, .domain: host, .path: "/", .secure: "TRUE"])
            }
            self.forEach(cookies, of: call) { store.setCookie($0, completionHandler: $1) }
        }
    }

    @objc func remove(_ call: CAPPluginCall) {
        withCookies(of: call) { store, _, cookies in
            let names = call.getArray("names", String.self) ?? []
            self.forEach(cookies.filter { names.contains($0.name) }, of: call) { store.delete($0, completionHandler: $1) }
        }
    }

    private func withCookies(of call: CAPPluginCall, use: @escaping (WKHTTPCookieStore, String, [HTTPCookie]) -> Void) {
        guard let host = URL(string: call.getString("url") ?? "")?.host else { return call.reject("This is no address.") }
        // The web view answers on the main thread only.
        DispatchQueue.main.async {
            guard let store = self.webView?.configuration.websiteDataStore.httpCookieStore else { return call.reject("There is no web view.") }
            store.getAllCookies { cookies in
                use(store, host, cookies.filter { cookie in
                    let domain = cookie.domain.trimmingCharacters(in: CharacterSet(charactersIn: "."))
                    return host == domain || host.hasSuffix("." + domain)
                })
            }
        }
    }

    private func forEach(_ cookies: [HTTPCookie], of call: CAPPluginCall, change: (HTTPCookie, @escaping () -> Void) -> Void) {
        let group = DispatchGroup()
        for cookie in cookies {
            group.enter()
            change(cookie) { group.leave() }
        }
        group.notify(queue: .main) { call.resolve() }
    }
}
