#include <sys/wait.h>
#include <unistd.h>
#include <cstdio>
#include <filesystem>
#include <sstream>
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/frame/progress/animal_types.h"
#include "tests/month/killed.h"
#include "tests/month/visit.h"

/// month wins, month never: how the game unfolds for a child that wins prizes in games, and for one that never does. Both come three
/// times a day, and each line says what was new at a visit. Below stands what is expected of the first month; the exit status is 0
/// only if all of it holds. Without LONG set it is only the first visit.
/// month killed: its visits end at any moment, see killed.h.

namespace {

constexpr int VISITS_A_DAY = 3, HOURS[VISITS_A_DAY] = {8, 14, 18};

/// In a process of its own, as on a phone; what it found comes back in a file.
Progress PlayVisit(const std::string& folder, int number, bool winsGames) {
  const std::string report = folder + "/visit.txt";
  const pid_t child = fork();
  if (child == 0) {
    Player player;
    Player::Start start{.dataFolder = folder + "/player", .contentFolder = Files::ContentPath(""), .frameRate = 20, .seed = uint64_t(number + 1)};
    start.clock = Text("2026-05-", 1 + number / VISITS_A_DAY, "T", HOURS[number % VISITS_A_DAY], ":00:00");
    if (!player.Begin(start)) _exit(1);
    const Progress now = Visit(player, winsGames).Play(number);
    std::ostringstream text;
    text << now.coins << ' ' << now.nextPrice << ' ' << now.seconds << ' ' << now.firstFriendAfter << '\n';
    for (const std::string& thing : now.things) text << thing << '\n';
    player.End();
    _exit(Files::Write(report, text.str()) ? 0 : 1);
  }
  int status = 0;
  waitpid(child, &status, 0);
  if (status != 0) std::fprintf(stderr, "visit %d ended by itself: %s\n", number + 1, WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "a failure");
  Progress now;
  std::istringstream text(status == 0 ? Files::Read(report).value_or("") : "");
  text >> now.coins >> now.nextPrice >> now.seconds >> now.firstFriendAfter >> std::ws;
  for (std::string thing; std::getline(text, thing);) now.things.insert(thing);
  return now;
}

std::vector<Progress> visits;

std::vector<std::string> News(size_t visit) {
  static const std::set<std::string> NOTHING;
  std::vector<std::string> fresh;
  std::ranges::set_difference(visits[visit].things, visit ? visits[visit - 1].things : NOTHING, std::back_inserter(fresh));
  return fresh;
}

int CountOf(const char* kind, size_t visit) {
  return int(std::ranges::count_if(visits[visit].things, [kind](const std::string& thing) { return thing.starts_with(kind); }));
}
int FriendsAfter(size_t visit) { return CountOf("friend", visit - 1); }

/// The number of the visit at which the last friend came.
int LastFriend() {
  size_t visit = visits.size();
  while (visit > 1 && FriendsAfter(visit - 1) == FriendsAfter(visits.size())) --visit;
  return int(visit);
}

/// The most visits in a row, up to one, at which nothing of a kind was new; "" is every kind.
int LongestWait(const char* kind, int until) {
  int longest = 0, waited = 0;
  for (size_t i = 0; i < size_t(until); ++i) {
    waited = std::ranges::any_of(News(i), [kind](const std::string& thing) { return thing.starts_with(kind); }) ? 0 : waited + 1;
    longest = std::max(longest, waited);
  }
  return longest;
}

bool isAllKept = true;
void Expect(const char* what, double found, double least, double most) {
  const bool isKept = found >= least && found <= most;
  isAllKept &= isKept;
  std::printf("%-64s %6.1f  %6g to %g%s\n", what, found, least, most, isKept ? "" : "   MISSED");
}

void ExpectFirstVisit() {
  Expect("Seconds until the first friend is there", visits[0].firstFriendAfter, 10, 60);
  Expect("Friends after the first visit", FriendsAfter(1), 3, 4);
  Expect("Games after the first visit", CountOf("game", 0), 2, 3);
  Expect("Toys after the first visit", CountOf("toy", 0), 1, 3);
  Expect("Coins then, as a share of the next egg's price", visits[0].coins / double(std::max(1, visits[0].nextPrice)), 0.35, 1);
}

void ExpectMonth(bool winsGames) {
  const int week = 7 * VISITS_A_DAY, all = FriendsAfter(visits.size()), last = LastFriend();
  const auto visitsForFriend = [](int until) { return (until - 1.0) / std::max(1, FriendsAfter(size_t(until)) - FriendsAfter(1)); };
  if (winsGames) {
    Expect("Visits for each further friend, in the first week", visitsForFriend(week), 1.5, 2.5);
    Expect("Friends after the month", all, ANIMAL_TYPE_COUNT, ANIMAL_TYPE_COUNT);
    Expect("Day on which the last friend comes", 1 + (last - 1) / VISITS_A_DAY, 15, 21);
    Expect("Visits in a row without anything new, at most", LongestWait("", int(visits.size())), 0, 2);
  } else {
    Expect("Friends after the month", all, 16, ANIMAL_TYPE_COUNT);
    Expect("Visits for each further friend, until the last comes", visitsForFriend(last), 3, 5);
  }
  const auto hasNoWish = [last](const Progress& visit) { return visit.nextPrice == 0 && &visit < &visits[size_t(last - 1)]; };
  // One may be: then the last egg lies in the room already.
  Expect("Visits at which there is nothing to save for, until the last comes", double(std::ranges::count_if(visits, hasNoWish)), 0, 1);
  Expect("Visits in a row without a new friend, until the last comes", LongestWait("friend", last), 0, winsGames ? 14 : 21);
}

}  // namespace

int main(int count, char** arguments) {
  const std::string_view child = count > 1 ? arguments[1] : "";
  const bool winsGames = child == "wins", isWholeMonth = std::getenv("LONG");
  Files::SetContentFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content");
  char pattern[] = "/tmp/bimblies-month-XXXXXX";
  const std::string folder = mkdtemp(pattern);
  if (child == "killed") {
    const bool isAllThere = KillVisits(folder, isWholeMonth ? 300 : 5);
    std::filesystem::remove_all(folder);
    return isAllThere ? 0 : 1;
  }

  std::puts("day visit minutes friends coins  next  new");
  for (int i = 0; i < (isWholeMonth ? 30 * VISITS_A_DAY : 1); ++i) {
    visits.push_back(PlayVisit(folder, i, winsGames));
    const Progress& now = visits.back();
    std::printf("%3d %5d %7.1f %7d %5d %5d  %s\n", 1 + i / VISITS_A_DAY, i + 1, now.seconds / 60.0, FriendsAfter(size_t(i) + 1), now.coins, now.nextPrice,
                Join(News(size_t(i)), ", ").c_str());
    std::fflush(stdout);
  }
  std::filesystem::remove_all(folder);

  ExpectFirstVisit();
  if (isWholeMonth) ExpectMonth(winsGames);
  return isAllKept ? 0 : 1;
}
