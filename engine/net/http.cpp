/*
 * Sends HTTP requests with curl's multi interface, without threads of its own in this code: they
 * advance when Poll is called, and `done` runs inside that call. Get and Post fill a request and
 * give it to HttpLine, which keeps it in `open` and ties a transfer to it. Step moves the
 * transfers and releases the finished ones; Deliver then takes out requests without a transfer and
 * calls `done`. Poll therefore has to be called regularly. The functions at the end encode and
 * decode the texts of addresses and forms.
 */
#include "engine/net/http.h"
#include <curl/curl.h>
#include <algorithm>
#include <cctype>
#include <utility>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/net/network_state.h"

namespace {
constexpr long MOST_REDIRECTS = 5;
constexpr double LONGEST_FRAME = 1;        // seconds; more than that is no frame

using RequestPointer = std::shared_ptr<HttpRequest>;
}  // namespace

/// The library's side of a request, gone once it has ended.
struct HttpTransfer {
  CURL* handle = curl_easy_init();
  curl_slist* headers = nullptr;
  char problem[CURL_ERROR_SIZE] = "";
  // `polled` is the time of the last poll, or of creation before the first; GiveTimeBack measures
  // from it.
  double timeOut = 0, polled = RealSeconds();

  ~HttpTransfer() {
    // The handle goes first, as it still refers to the header list.
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
  }
  void SetTimeOut(double seconds) {
    timeOut = seconds;
    for (CURLoption option : {CURLOPT_TIMEOUT_MS, CURLOPT_CONNECTTIMEOUT_MS}) curl_easy_setopt(handle, option, long(seconds * 1000));
  }
};

/// All requests on their way. One that couldn't even start has no transfer and fails at the next poll.
struct HttpLine {
  CURLM* multi = nullptr;
  std::vector<RequestPointer> open;

  static HttpLine& Get() {
    static HttpLine line;
    return line;
  }
  ~HttpLine() { Close(); }

  void Send(const RequestPointer& request, const HttpOptions& options, bool post) {
    // Entered before the checks, so that a request that fails them also gets its `done` from
    // Deliver. That never happens inside Get or Post: the caller has the returned pointer first.
    open.push_back(request);
    request->largestBody = options.largestBody;
    if (!IsWebAddress(request->url)) {
      request->error = "not an http or https address";
      return;
    }
    bool isLocal = IsOnThisDevice(request->url);
    if (!CanReach(isLocal)) {
      request->error = "no network";
      return;
    }
    // Made at the first request that can really start, and again after a Close.
    if (!multi) {
      curl_global_init(CURL_GLOBAL_DEFAULT);
      multi = curl_multi_init();
    }
    auto transfer = std::make_unique<HttpTransfer>();
    CURL* handle = transfer->handle;
    for (const auto& [name, value] : options.headers) {
      // A line break would begin a header of its own.
      std::string line = name + ": " + value;
      std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });
      transfer->headers = curl_slist_append(transfer->headers, line.c_str());
    }
    curl_easy_setopt(handle, CURLOPT_URL, request->url.c_str());
    // Lets Step find the request from curl's handle. The plain pointer holds because `open` shares
    // ownership until the transfer has been released.
    curl_easy_setopt(handle, CURLOPT_PRIVATE, request.get());
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer->problem);
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->headers);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, request.get());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, post ? 0L : 1L);        // a form may hold a token: it goes nowhere else
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
    transfer->SetTimeOut(options.timeOut);
    curl_easy_setopt(handle, CURLOPT_CAPATH, nullptr);            // with it, every connection reads all certificates anew
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);             // an abort doesn't wait for a slow name server
    if (isLocal) curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");
    if (post) {
      // curl doesn't copy the form; it reads from the request's own string, which must stay
      // unchanged until the transfer ends.
      curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, long(request->form.size()));
      curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request->form.c_str());
    }
    // From here the request owns the transfer through a plain pointer, and Release must free it. A
    // null pointer there means that nothing is running.
    request->transfer = transfer.release();
    curl_multi_add_handle(multi, handle);
  }

  /// While the game is put aside, no answer can come: that time doesn't count.
  void GiveTimeBack() {
    const double now = RealSeconds();
    for (const RequestPointer& request : open) {
      auto* transfer = static_cast<HttpTransfer*>(request->transfer);
      const double away = transfer ? now - std::exchange(transfer->polled, now) : 0;
      if (away > LONGEST_FRAME && transfer->timeOut > 0) transfer->SetTimeOut(transfer->timeOut + away);
    }
  }

  void Step() {
    // Without `multi`, only requests that failed to start can be open, and Deliver alone deals
    // with those.
    if (!multi) return;
    GiveTimeBack();
    int running = 0, waiting = 0;
    curl_multi_perform(multi, &running);
    while (CURLMsg* message = curl_multi_info_read(multi, &waiting)) {
      if (message->msg != CURLMSG_DONE) continue;
      // Result and status are read before Release, because removing the handle makes the message
      // invalid.
      CURLcode result = message->data.result;
      HttpRequest* request = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
      long status = 0;
      curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &status);
      request->status = int(status);
      // This covers only failures of the transfer. An answer such as 404 arrives with CURLE_OK:
      // `error` stays empty and `status` tells.
      if (result != CURLE_OK) {
        auto* transfer = static_cast<HttpTransfer*>(request->transfer);
        // An error that Receive has set is more exact than curl's and is kept.
        if (request->error.empty()) request->error = transfer->problem[0] ? transfer->problem : curl_easy_strerror(result);
      }
      Release(*request);
    }
  }

  /// Takes out what has ended and tells those who wait. They may send new requests meanwhile.
  void Deliver() {
    std::vector<RequestPointer> ended;
    // First collected, then called: a `done` that sends a request adds to `open`, which must not
    // happen while it is being walked.
    std::erase_if(open, [&](const RequestPointer& request) {
      if (request->transfer) return false;
      ended.push_back(request);
      return true;
    });
    for (const RequestPointer& request : ended) {
      if (request->ended) continue;        // aborted
      request->ended = true;
      // Emptied before the call, so that what the function holds is freed right after it.
      if (auto done = std::exchange(request->done, nullptr)) Guarded(request->url, [&] { done(*request); });
    }
  }

  void Release(HttpRequest& request) {
    // The exchange makes a second call harmless. The handle leaves `multi` before the transfer is
    // destroyed at the end of the scope.
    std::unique_ptr<HttpTransfer> transfer(static_cast<HttpTransfer*>(std::exchange(request.transfer, nullptr)));
    if (transfer) curl_multi_remove_handle(multi, transfer->handle);
  }

  void Close() {
    // Aborting releases the handles, which has to come before the cleanup of `multi`. No `done` is
    // called.
    for (const RequestPointer& request : open) request->Abort();
    open.clear();
    if (multi) curl_multi_cleanup(std::exchange(multi, nullptr));
  }

  // curl passes 1 as the unused parameter, so `size` is the number of bytes. With a largest body
  // of 1000 and 900 received, a piece of 200 drops everything; returning 0 instead of 200 makes
  // curl stop.
  static size_t Receive(char* data, size_t, size_t size, void* target) {
    HttpRequest& request = *static_cast<HttpRequest*>(target);
    if (request.body.size() + size > request.largestBody) {
      request.error = Text("the answer is longer than ", request.largestBody, " bytes");
      request.body = {};
      return 0;                                                   // ends it with an error
    }
    request.body.append(data, size);
    return size;
  }
};

// Does nothing once ended. The request stays in `open`, and counts in OpenRequests, until the next
// Deliver takes it out; `ended` keeps it from being delivered there.
void HttpRequest::Abort() {
  if (ended) return;
  HttpLine::Get().Release(*this);
  ended = true;
  error = "aborted";
  done = nullptr;
}

RequestPointer Http::Get(std::string url, HttpOptions options) {
  auto request = std::make_shared<HttpRequest>();
  request->url = EncodeUrl(url);
  request->done = std::move(options.done);
  HttpLine::Get().Send(request, options, false);
  return request;
}

RequestPointer Http::Post(std::string url, const HttpFields& form, HttpOptions options) {
  auto request = std::make_shared<HttpRequest>();
  request->url = EncodeUrl(url);
  request->done = std::move(options.done);
  // Names and values are escaped one by one, so the joining signs stay unique: "a b" with "1&2"
  // becomes a%20b=1%262.
  for (const auto& [name, value] : form) {
    if (!request->form.empty()) request->form += '&';
    request->form += Escape(name) + '=' + Escape(value);
  }
  HttpLine::Get().Send(request, options, true);
  return request;
}

void Http::Poll() {
  HttpLine& line = HttpLine::Get();
  if (line.open.empty()) return;
  line.Step();
  line.Deliver();
}

int Http::OpenRequests() { return int(HttpLine::Get().open.size()); }

// Gives open requests up to `seconds` to finish, with their answers delivered as usual.
// curl_multi_poll sleeps for at most 20 milliseconds at a time, or until there is traffic, so the
// loop doesn't spin. What is left is aborted.
void Http::Grace(double seconds) {
  HttpLine& line = HttpLine::Get();
  for (double end = RealSeconds() + seconds; !line.open.empty() && RealSeconds() < end;) {
    if (line.multi) curl_multi_poll(line.multi, nullptr, 0, 20, nullptr);
    Poll();
  }
  if (!line.open.empty()) LogInfo(Text(line.open.size(), " requests were still open at the end"));
  line.Close();
}

std::string Http::Escape(std::string_view value) {
  std::string text;
  for (char c : value) {
    // Compared by range and not with isalnum, which depends on the locale.
    bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || std::string_view("-_.~").find(c) != std::string_view::npos;
    if (plain) {
      text += c;
    } else {
      text += '%';
      // The cast matters where char is signed: a byte above 127 would give a negative index. Texts
      // go byte by byte, so "é" in UTF-8 becomes %C3%A9.
      text += "0123456789ABCDEF"[uint8_t(c) >> 4];
      text += "0123456789ABCDEF"[uint8_t(c) & 15];
    }
  }
  return text;
}

/// A percent sign with its two digits stands there.
static bool IsEscaped(std::string_view text, size_t at) {
  return at + 2 < text.size() && text[at] == '%' && std::isxdigit(uint8_t(text[at + 1])) && std::isxdigit(uint8_t(text[at + 2]));
}

// "%41b" becomes "Ab". A percent sign without two hex digits stays, as in "100%", and so does a
// plus sign.
std::string Http::Unescape(std::string_view value) {
  std::string text;
  for (size_t i = 0; i < value.size(); ++i) {
    if (!IsEscaped(value, i)) {
      text += value[i];
      continue;
    }
    text += char(std::stoi(std::string(value.substr(i + 1, 2)), nullptr, 16));
    // Skips the two digits; the loop itself steps over the percent sign.
    i += 2;
  }
  return text;
}

// Keeps the signs that give an address its structure and what is escaped already, so encoding
// twice changes nothing more: "a b%20c" becomes "a%20b%20c". A lone percent sign is escaped: "50%"
// becomes "50%25".
std::string Http::EncodeUrl(std::string_view url) {
  std::string text;
  for (size_t i = 0; i < url.size(); ++i) {
    bool stays = std::string_view(":/?#[]@!$&'()*+,;=").find(url[i]) != std::string_view::npos || IsEscaped(url, i);
    if (stays) text += url[i];
    else text += Escape(url.substr(i, 1));
  }
  return text;
}
