/*
 * Gives tests a real HTTP server on the loopback address, with replies made by a handler function.
 * The constructor opens the socket and starts a thread that receives a request, records it, calls
 * the handler and sends the result. The handler runs on that thread, so data it shares with the
 * test needs its own protection. The recorded requests are guarded by a mutex and handed out as a
 * copy.
 */
#pragma once
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>
#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

/// A small HTTP server on this machine, for tests. It answers one request at a time.
class LocalServer {
 public:
  struct Request {
    std::string line;                       // "GET /path?query HTTP/1.1"
    std::string headers, body;
  };
  /// Returns the whole answer; `Answer` makes one. An empty text leaves the client without any.
  using Handler = std::function<std::string(const Request&)>;

  explicit LocalServer(Handler handler) : handler(std::move(handler)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // The port is still 0 here, so the system picks a free one, which getsockname reads back.
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener, 64);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    // Started once the other members exist and the socket listens, because Serve() uses them.
    thread = std::thread([this] { Serve(); });
  }
  ~LocalServer() {
    ends = true;
    // Joined before the sockets are closed, as the thread may still be using them.
    thread.join();
    for (int silent : unanswered) close(silent);
    close(listener);
  }

  std::string Url(const std::string& path = "/") const { return "http://127.0.0.1:" + std::to_string(port) + path; }
  std::vector<Request> Requests() {
    std::lock_guard hold(lock);
    return requests;
  }
  // Each line in headers must bring its own line break, as in "Location: /there\r\n".
  static std::string Answer(const std::string& body, const std::string& status = "200 OK", const std::string& headers = "") {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers +
           "\r\n" + body;
  }

 private:
  void Serve() {
    while (!ends) {
      pollfd waiting{listener, POLLIN, 0};
      // Waits at most 10 milliseconds, so the thread soon notices that ends was set.
      if (poll(&waiting, 1, 10) <= 0) continue;
      int client = accept(listener, nullptr, nullptr);
      Request request = Receive(client);
      if (request.line.empty()) {             // it left before it had asked: a game that was killed
        close(client);
        continue;
      }
      {
        // Recorded before the reply is sent, so a client that has its answer finds the request in
        // Requests().
        std::lock_guard hold(lock);
        requests.push_back(request);
      }
      std::string answer = handler(request);
      if (answer.empty()) {
        // Left open so that the client goes on waiting; the destructor closes it.
        unanswered.push_back(client);
        continue;
      }
      for (size_t sent = 0; sent < answer.size();) {
        // One call may take only part of the text. MSG_NOSIGNAL keeps a client that has gone from
        // ending the process by SIGPIPE.
        ssize_t count = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) break;
        sent += size_t(count);
      }
      close(client);
    }
  }

  static Request Receive(int client) {
    std::string text;
    size_t bodyStart = 0, bodySize = 0;
    char buffer[4096];
    // bodyStart stays 0 until the blank line after the headers is found; from then on the loop
    // runs until bodySize more bytes have come.
    while (!bodyStart || text.size() < bodyStart + bodySize) {
      ssize_t count = recv(client, buffer, sizeof buffer, 0);
      if (count <= 0) break;
      text.append(buffer, size_t(count));
      size_t end = text.find("\r\n\r\n");
      if (bodyStart || end == text.npos) continue;
      bodyStart = end + 4;
      size_t length = text.find("Content-Length: ");
      // A match beyond end belongs to the body, and npos is never below end, so the size stays 0
      // in both cases.
      if (length < end) bodySize = std::stoul(text.substr(length + 16));
    }
    size_t lineEnd = text.find("\r\n");
    if (lineEnd == text.npos || !bodyStart) return {};
    // The headers end at bodyStart - 2, so the last one keeps its line break and the blank line is
    // left out.
    return {text.substr(0, lineEnd), text.substr(lineEnd + 2, bodyStart - lineEnd - 4), text.substr(bodyStart)};
  }

  Handler handler;
  std::thread thread;
  std::mutex lock;
  std::vector<Request> requests;
  std::vector<int> unanswered;
  std::atomic<bool> ends = false;
  int listener = -1, port = 0;
};
