#include "sdk/native/in_app_browser.h"
#include "engine/device/device.h"
#include "sdk/native/in_app_browser_android.h"

namespace {

/// A desktop's stand-in: pages open in the system's browser, which tells nothing of them later.
class SystemBrowser : public IPelInAppBrowser {
 public:
  explicit SystemBrowser(IPelInAppBrowserListener* listener) : listener(listener) {}

  void OpenURL(const std::string& url, const DisplayOptions&) override { Tell(url, Device::OpenInBrowser(url)); }
  void OpenLocalFile(const std::string& file_name, const DisplayOptions&) override {
    Tell("file:///" + file_name, Device::OpenPageInBrowser("resources/" + file_name));
  }

 private:
  void Tell(const std::string& url, bool isOpen) {
    listener->OnBrowserStartedLoading(url);
    if (isOpen) listener->OnBrowserFinishedLoading(url);
    else listener->OnBrowserFinishedLoadingWithError(url, "net::ERR_FAILED");
  }

  IPelInAppBrowserListener* listener;
};

}  // namespace

std::unique_ptr<IPelInAppBrowser> MakeInAppBrowser(IPelInAppBrowserListener* listener) {
  if (JavaCalls::instance) return std::make_unique<PelInAppBrowserAndroid>(listener);
  return std::make_unique<SystemBrowser>(listener);
}

PelInAppBrowser& PelInAppBrowser::Instance() {
  static PelInAppBrowser browser;
  return browser;
}
