#pragma once
#include "sdk/native/in_app_browser.h"
#include "sdk/native/java_calls.h"

/// Calls the plugin's Java class, which tells of its pages on a thread of its own.
class PelInAppBrowserAndroid : public IPelInAppBrowser {
 public:
  static constexpr const char *ANDROID_BRIDGE_CLASS = "com.pelmora.inappbrowser.game.GameBridge",
                              *LISTENER_INTERFACE = "com.pelmora.inappbrowser.game.IPelBrowserEventListener",
                              *DISPLAY_OPTIONS_CLASS = "com.pelmora.inappbrowser.data.DisplayOptions";

  explicit PelInAppBrowserAndroid(IPelInAppBrowserListener* listener) {
    auto tell = [listener](const std::string& method, const std::vector<std::string>& texts) { Tell(*listener, method, texts); };
    Call("setDelegate", {JavaCalls::instance->Implement(LISTENER_INTERFACE, tell)});
  }
  void OpenURL(const std::string& url, const DisplayOptions& options) override { Call("openURL", {url, ToJava(options)}); }
  void OpenLocalFile(const std::string& file_name, const DisplayOptions& options) override { OpenURL("file:///android_asset/" + file_name, options); }
  void LoadHTML(const std::string& html, const DisplayOptions& options) override { Call("loadHTML", {html, ToJava(options)}); }
  void CloseBrowser() override { Call("closeBrowser"); }
  void ExecuteJS(const std::string& js_command) override { Call("executeJS", {js_command}); }
  void ClearCache() override { Call("clearCache"); }
  void SetDisplayOptions(const DisplayOptions& options) override { Call("setDisplayOptions", {ToJava(options)}); }
  bool IsInAppBrowserOpened() override { return Call("isInAppBrowserOpened") == NativeValue(true); }

 private:
  static NativeValue Call(const char* method, const NativeValues& arguments = {}) {
    return JavaCalls::instance->CallStatic(ANDROID_BRIDGE_CLASS, method, arguments);
  }
  static JavaObject ToJava(const DisplayOptions& options) {
    return JavaCalls::instance->New(DISPLAY_OPTIONS_CLASS, {{"navigation_enabled", options.navigation_enabled},
                                                            {"input_html_tags_enabled", options.input_html_tags_enabled}});
  }
  static void Tell(IPelInAppBrowserListener& listener, const std::string& method, std::vector<std::string> texts) {
    texts.resize(2);
    if (method == "onBrowserClosed") listener.OnBrowserClosed();
    else if (method == "onBrowserJSCallback") listener.OnBrowserJSCallback(texts[0]);
    else if (method == "onBrowserStartedLoading") listener.OnBrowserStartedLoading(texts[0]);
    else if (method == "onBrowserFinishedLoading") listener.OnBrowserFinishedLoading(texts[0]);
    else if (method == "onBrowserFinishedLoadingWithError") listener.OnBrowserFinishedLoadingWithError(texts[0], texts[1]);
    else if (method == "onBrowserHttpResponse") listener.OnBrowserHttpResponse(texts[0], texts[1]);
  }
};
