/*
 * Runs the HTTP client against LocalServer and checks what is sent, received and refused. Requests
 * move on when Http::Poll() is called, which WaitFor repeats until the request has ended or 10
 * seconds have passed. The server keeps what it received, so the tests can compare the exact
 * request line, headers and body.
 */
#include "engine/net/http.h"
#include <gtest/gtest.h>
#include "engine/base/wall_clock.h"
#include "tests/unit/engine_net/local_server.h"

static void WaitFor(const std::shared_ptr<HttpRequest>& request) {
  for (double end = RealSeconds() + 10; !request->HasEnded() && RealSeconds() < end; usleep(500)) Http::Poll();
  // A failed assertion here leaves only this function; the calling test goes on.
  ASSERT_TRUE(request->HasEnded());
}

TEST(Http, SendsAndReceives) {
  LocalServer server([](const LocalServer::Request& request) {
    if (request.line.find(" /moved") != std::string::npos) return LocalServer::Answer("", "302 Found", "Location: /there\r\n");
    if (request.line.starts_with("GET /none")) return LocalServer::Answer("no such page", "404 Not Found");
    if (request.line.starts_with("GET /file")) return LocalServer::Answer("", "302 Found", "Location: file:///etc/passwd\r\n");
    return LocalServer::Answer(std::string("<\0>", 3) + std::string(300000, 'x'));
  });
  int answers = 0;
  auto get = Http::Get(server.Url("/a b(1);é?x=%41%&y=\"\n#part"),
                       {.headers = {{"X-Key", "1\r\nX-Other: 2"}}, .done = [&](HttpRequest&) { ++answers; }});
  EXPECT_FALSE(get->HasEnded());
  WaitFor(get);
  EXPECT_TRUE(get->HasSucceeded());
  // Three bytes with a zero in the middle plus 300000, so the body isn't cut at the zero.
  EXPECT_EQ(get->Body().size(), 300003u);
  EXPECT_EQ(answers, 1);
  // The valid %41 stays, the single % becomes %25, é is sent as its UTF-8 bytes, and the part
  // after # isn't sent.
  EXPECT_EQ(server.Requests()[0].line, "GET /a%20b(1);%C3%A9?x=%41%25&y=%22%0A HTTP/1.1");
  // The line break inside the value is dropped, so one header can't turn into two.
  EXPECT_NE(server.Requests()[0].headers.find("X-Key: 1X-Other: 2"), std::string::npos);

  auto post = Http::Post(server.Url(), {{"b", "1&2"}, {"a", "ü x"}});
  WaitFor(post);
  // Fields keep the order given, and an & within a value becomes %26 so that it doesn't separate
  // fields.
  EXPECT_EQ(server.Requests()[1].body, "b=1%262&a=%C3%BC%20x");

  const size_t asked = server.Requests().size();
  auto movedForm = Http::Post(server.Url("/moved"), {{"token", "t"}});
  WaitFor(movedForm);
  EXPECT_FALSE(movedForm->HasSucceeded());
  EXPECT_EQ(server.Requests().size(), asked + 1) << "a form goes only where it was sent";

  auto none = Http::Get(server.Url("/none"));
  WaitFor(none);
  EXPECT_FALSE(none->HasSucceeded());
  // A 404 is still a complete answer, so there is no connection error, and status and body can be
  // read.
  EXPECT_EQ(none->ConnectionError(), "");
  EXPECT_EQ(none->Status(), 404);
  EXPECT_EQ(none->Body(), "no such page");

  // Unlike the form above, a plain Get follows the redirect.
  auto moved = Http::Get(server.Url("/moved"));
  WaitFor(moved);
  EXPECT_TRUE(moved->HasSucceeded());
  auto file = Http::Get(server.Url("/file"));
  WaitFor(file);
  EXPECT_FALSE(file->HasSucceeded());
  EXPECT_EQ(Http::OpenRequests(), 0);
}

TEST(Http, EndsAnAnswerThatIsTooLong) {
  // 3 << 20 is 3145728 bytes, over the default limit of 1048576; the second request raises its
  // limit to 4194304.
  LocalServer server([](const LocalServer::Request&) { return LocalServer::Answer(std::string(3 << 20, 'x')); });
  auto tooLong = Http::Get(server.Url());
  WaitFor(tooLong);
  EXPECT_FALSE(tooLong->HasSucceeded());
  EXPECT_EQ(tooLong->ConnectionError(), "the answer is longer than 1048576 bytes");
  EXPECT_EQ(tooLong->Body(), "");
  auto allowed = Http::Get(server.Url(), {.largestBody = 4 << 20});
  WaitFor(allowed);
  EXPECT_EQ(allowed->Body().size(), 3u << 20);
}

TEST(Http, FailsWithoutWaiting) {
  for (const char* bad : {"", "file:///etc/passwd", "http://127.0.0.1:1/", "http:///x"}) {
    auto request = Http::Get(bad);
    // Even an address that can't be used fails during polling, not within Get, so callers meet one
    // order of events.
    EXPECT_FALSE(request->HasEnded());
    WaitFor(request);
    EXPECT_FALSE(request->HasSucceeded());
    EXPECT_NE(request->ConnectionError(), "") << bad;
  }
  Http::SetReachability(Reachability::None);
  auto offline = Http::Get("http://127.0.0.1:1/");
  Http::Poll();
  EXPECT_EQ(offline->ConnectionError(), "no network");
  // The override would otherwise hold for the tests that follow.
  Http::SetReachability(std::nullopt);
}

TEST(Http, AbortsTimesOutAndGivesGrace) {
  LocalServer silent([](const LocalServer::Request&) { return std::string(); });
  bool told = false;
  auto aborted = Http::Get(silent.Url(), {.done = [&](HttpRequest&) { told = true; }});
  auto slow = Http::Get(silent.Url(), {.timeOut = 0.1});
  Http::Poll();
  // Ends the request at once and without calling done.
  aborted->Abort();
  EXPECT_TRUE(aborted->HasEnded());
  WaitFor(slow);
  EXPECT_NE(slow->ConnectionError(), "");
  EXPECT_FALSE(told);

  LocalServer server([](const LocalServer::Request&) { return LocalServer::Answer("x"); });
  Http::Get(server.Url("/last"));                           // nobody waits for it
  Http::Get(silent.Url());
  double start = RealSeconds();
  Http::Grace(0.3);
  // The silent server never answers, so Grace uses up its full 0.3 seconds, while the request for
  // /last gets through.
  EXPECT_NEAR(RealSeconds() - start, 0.3, 0.2);
  EXPECT_EQ(server.Requests().size(), 1u);

  auto interrupted = Http::Get(server.Url(), {.timeOut = 0.5});
  Http::Poll();
  // The pause is longer than the time-out of 0.5 seconds, but time in which nobody polled must not
  // count against the request.
  usleep(1100 * 1000);                                      // a phone puts the game aside
  WaitFor(interrupted);
  EXPECT_TRUE(interrupted->HasSucceeded()) << interrupted->ConnectionError();
  EXPECT_EQ(Http::OpenRequests(), 0);
}
