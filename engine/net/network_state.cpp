/*
 * Tells whether a request can get anywhere, judged by the system's network interfaces. `CanReach`
 * lets an address on this device through at once and otherwise asks `GetReachability`, which looks
 * at the interfaces at most once in `KEPT_FOR` seconds and answers from memory in between. A state
 * set with `SetReachability` goes before both, until it is set to nullopt.
 */
#include "engine/net/network_state.h"
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <unistd.h>
#include "engine/base/wall_clock.h"
#include "engine/net/http.h"

namespace {
constexpr double KEPT_FOR = 1;             // seconds; asking the system takes a while

std::optional<Reachability> chosen;

/// Some lead no farther than to a neighbour: phones have them in flight mode, too.
bool LeadsOut(const sockaddr& address) {
  if (address.sa_family != AF_INET6) return address.sa_family == AF_INET;
  return !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6&>(address).sin6_addr);
}

Reachability AskSystem() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return Reachability::Wifi;           // unknown: let the requests try
  Reachability found = Reachability::None;
  for (ifaddrs* at = all; at; at = at->ifa_next) {
    bool carries = (at->ifa_flags & IFF_UP) && (at->ifa_flags & IFF_RUNNING) && !(at->ifa_flags & IFF_LOOPBACK);
    if (!carries || !at->ifa_addr || !LeadsOut(*at->ifa_addr)) continue;
    std::string_view name = at->ifa_name;
    bool isMobile = name.starts_with("wwan") || name.starts_with("rmnet") || name.starts_with("ppp");
    // Whatever isn't known as mobile counts as Wifi, a cable too, and wins over Mobile in
    // whichever order the list has them.
    if (!isMobile) found = Reachability::Wifi;
    else if (found == Reachability::None) found = Reachability::Mobile;
  }
  freeifaddrs(all);
  return found;
}
}  // namespace

Reachability Http::GetReachability() {
  static Reachability last = Reachability::None;
  static double nextLook = 0;
  if (chosen) return *chosen;
  if (RealSeconds() >= nextLook) {
    last = AskSystem();
    nextLook = RealSeconds() + KEPT_FOR;
  }
  return last;
}

void Http::SetReachability(std::optional<Reachability> reachability) { chosen = reachability; }

bool IsOnThisDevice(std::string_view url) {
  url = url.substr(std::min(url.find("//") + 2, url.size()));
  url = url.substr(0, url.find_first_of("/?#"));
  if (url.find('@') != url.npos) return false;                    // what stands before it is a user's name
  const std::string_view host = url.substr(0, url.find(':'));
  const bool isNumber = host.find_first_not_of("0123456789.") == host.npos;
  return host == "localhost" || (isNumber && host.starts_with("127.")) || url.starts_with("[::1]");
}

bool CanReach(bool isOnThisDevice) {
  // A chosen state holds for this device's own addresses, too: None stops them like all others.
  return (isOnThisDevice && !chosen) || Http::GetReachability() != Reachability::None;
}
