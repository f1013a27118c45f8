#pragma once
#include <algorithm>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

struct DisplayOptions {
  bool navigation_enabled = false;             // shows buttons for back and forth
  bool input_html_tags_enabled = false;        // pages may ask for text
  static DisplayOptions GetDefaultOptions() { return {}; }
  bool operator==(const DisplayOptions&) const = default;
};

/// What the browser tells, on any thread.
class IPelInAppBrowserListener {
 public:
  virtual ~IPelInAppBrowserListener() = default;
  virtual void OnBrowserJSCallback(const std::string& callback) = 0;
  virtual void OnBrowserFinishedLoading(const std::string& url) = 0;
  virtual void OnBrowserStartedLoading(const std::string& url) = 0;
  virtual void OnBrowserHttpResponse(const std::string& url, const std::string& status_code) = 0;
  virtual void OnBrowserFinishedLoadingWithError(const std::string& url, const std::string& error) = 0;
  virtual void OnBrowserClosed() = 0;
};

/// The native browser plugin, which shows pages over the game. This base is a device without it.
class IPelInAppBrowser {
 public:
  virtual ~IPelInAppBrowser() = default;
  virtual void OpenURL(const std::string& /*url*/, const DisplayOptions&) {}
  /// A page that ships with the game, by its path below content/resources.
  virtual void OpenLocalFile(const std::string& /*file_name*/, const DisplayOptions&) {}
  virtual void LoadHTML(const std::string& /*html*/, const DisplayOptions&) {}
  virtual void CloseBrowser() {}
  virtual void ExecuteJS(const std::string& /*js_command*/) {}
  virtual void ClearCache() {}
  virtual void SetDisplayOptions(const DisplayOptions&) {}
  virtual bool IsInAppBrowserOpened() { return false; }
};

/// The one for the device at hand.
std::unique_ptr<IPelInAppBrowser> MakeInAppBrowser(IPelInAppBrowserListener* listener);

/// Like `Event`, but for plain functions and any thread: they run on the thread that raises it. One that was added twice
/// runs twice.
template <class... Args>
class BrowserEvent {
 public:
  using Handler = void (*)(Args...);

  void Add(Handler handler) {
    std::lock_guard lock(mutex);
    handlers.push_back(handler);
  }
  void Remove(Handler handler) {
    std::lock_guard lock(mutex);
    auto found = std::find(handlers.begin(), handlers.end(), handler);
    if (found != handlers.end()) handlers.erase(found);
  }
  void Raise(Args... args) {
    std::unique_lock lock(mutex);
    std::vector<Handler> now = handlers;       // they may add and remove
    lock.unlock();
    for (Handler handler : now) handler(args...);
  }

 private:
  std::mutex mutex;
  std::vector<Handler> handlers;
};

/// Web pages and pages of the game's own, shown within the game where the device can do that.
class PelInAppBrowser : private IPelInAppBrowserListener {
 public:
  static PelInAppBrowser& Instance();

  void OpenURL(const std::string& url, const DisplayOptions& options = {}) { browser->OpenURL(url, options); }
  void OpenLocalFile(const std::string& file_name, const DisplayOptions& options = {}) { browser->OpenLocalFile(file_name, options); }
  void LoadHTML(const std::string& html, const DisplayOptions& options = {}) { browser->LoadHTML(html, options); }
  void SetDisplayOptions(const DisplayOptions& options) { browser->SetDisplayOptions(options); }
  void ClearCache() { browser->ClearCache(); }
  void CloseBrowser() { browser->CloseBrowser(); }
  void ExecuteJS(const std::string& js_command) { browser->ExecuteJS(js_command); }
  bool IsInAppBrowserOpened() { return browser->IsInAppBrowserOpened(); }

  BrowserEvent<> BrowserClosedEvent;
  BrowserEvent<const std::string&> BrowserFinishedLoadingEvent, BrowserStartedLoadingEvent;                  // url
  BrowserEvent<const std::string&> BrowserJSCallbackEvent;                                                   // text
  BrowserEvent<const std::string&, const std::string&> BrowserFinishedLoadingWithErrorEvent;                 // url, error
  BrowserEvent<const std::string&, const std::string&> BrowserHttpResponseEvent;                             // url, status code

  /// Another one, for tests.
  void SetBrowser(std::unique_ptr<IPelInAppBrowser> other) { browser = std::move(other); }
  IPelInAppBrowserListener& Listener() { return *this; }

 private:
  PelInAppBrowser() : browser(MakeInAppBrowser(this)) {}

  void OnBrowserJSCallback(const std::string& callback) override { BrowserJSCallbackEvent.Raise(callback); }
  void OnBrowserFinishedLoading(const std::string& url) override { BrowserFinishedLoadingEvent.Raise(url); }
  void OnBrowserStartedLoading(const std::string& url) override { BrowserStartedLoadingEvent.Raise(url); }
  void OnBrowserHttpResponse(const std::string& url, const std::string& status_code) override { BrowserHttpResponseEvent.Raise(url, status_code); }
  void OnBrowserFinishedLoadingWithError(const std::string& url, const std::string& error) override {
    BrowserFinishedLoadingWithErrorEvent.Raise(url, error);
  }
  void OnBrowserClosed() override { BrowserClosedEvent.Raise(); }

  std::unique_ptr<IPelInAppBrowser> browser;
};
