#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Name and value pairs, sent in this order.
using HttpFields = std::vector<std::pair<std::string, std::string>>;

/// A request on its way, then its answer. Dropping it doesn't end the request: that is fire and forget.
class HttpRequest {
 public:
  bool HasEnded() const { return ended; }
  /// An answer came, and its status is no error.
  bool HasSucceeded() const { return ended && error.empty() && status >= 200 && status < 300; }
  /// Why no whole answer came: no network, no such host, too slow, aborted. Empty for every answer, 404 too.
  const std::string& ConnectionError() const { return error; }
  int Status() const { return status; }
  const std::string& Body() const { return body; }
  const std::string& Url() const { return url; }
  /// Ends it now. Its `done` is never called.
  void Abort();

 private:
  friend class Http;
  friend struct HttpLine;
  std::string url, body, error, form;
  std::function<void(HttpRequest&)> done;
  void* transfer = nullptr;
  size_t largestBody = 0;
  int status = 0;
  bool ended = false;
};

struct HttpOptions {
  HttpFields headers = {};
  double timeOut = 30;                              // seconds for the whole request; 0 for none
  size_t largestBody = 1 << 20;                     // bytes, unpacked; a longer answer fails
  std::function<void(HttpRequest&)> done = {};      // called by `Http::Poll`, also for failures
};

enum class Reachability { None, Wifi, Mobile };

/// Requests to http and https addresses, for the main thread; nothing here waits. Characters that an address can't
/// hold are percent-encoded; what already is encoded stays as it is.
class Http {
 public:
  static std::shared_ptr<HttpRequest> Get(std::string url, HttpOptions options = {});
  /// Sends the fields as an HTML form does. An answer that leads elsewhere isn't followed: it counts as a failure.
  static std::shared_ptr<HttpRequest> Post(std::string url, const HttpFields& form, HttpOptions options = {});

  /// Called by the frame loop: moves all transfers on and calls `done` of the ended ones.
  static void Poll();
  static int OpenRequests();
  /// At quit: gives started requests so long to finish, then drops them.
  static void Grace(double seconds);

  static Reachability GetReachability();
  /// For tests. With `None` every request fails at once.
  static void SetReachability(std::optional<Reachability> reachability);

  /// For a value inside an address: all but letters, digits and -_.~ encoded.
  static std::string Escape(std::string_view value);
  static std::string Unescape(std::string_view value);
  /// What `Get` makes of an address.
  static std::string EncodeUrl(std::string_view url);
};
