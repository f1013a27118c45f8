#include "sdk/debug/package_versions.h"
#include "engine/base/text.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/debug/debug_console.h"

std::string PackageVersion::GetFormattedDate() const {
  constexpr const char* MONTHS[] = {"January", "February", "March", "April", "May", "June", "July", "August", "September", "October", "November", "December"};
  return date ? Text(MONTHS[date->Month() - 1], " ", PaddedText(date->Day(), 2), ", ", date->Year()) : "";
}

std::string PackageVersion::GetFormattedName() const {
  std::string words;
  for (size_t i = 0; i < name.size(); ++i) {
    if (std::isupper(uint8_t(name[i])) && i + 1 < name.size() && std::islower(uint8_t(name[i + 1]))) words += ' ';
    words += name[i];
  }
  return std::string(Trim(Replace(words, "Package", "") + " Package"));
}

void PackageVersions::Init() {
  auto day = [](int month, int day) { return DateTime::From(2022, month, day); };
  const std::vector<PackageVersion> packages[] = {
      {{"Firebase Analytics Package", "1.1.10", day(9, 21)},
       {"Google Firebase Engine SDK", "9.5.0"},
       {"Google Firebase SDK", "20.1.2"},
       {"Google Firebase Analytics SDK", "21.1.1"},
       {"Google Play Services SDK", "18.1.0"}},
      {{"Iron Source Mediation Package", "1.1.40", day(9, 29)},
       {"IronSource SDK", "7.2.4.0"},
       {"AdColony SDK", "4.3.12"},
       {"IS AdColony Adapter", "4.7.1"},
       {"AdMob SDK", "21.0.0"},
       {"IS AdMob Adapter", "4.3.29"},
       {"EngineAds SDK", "4.3.0"},
       {"IS EngineAds Adapter", "4.3.22"},
       {"Vungle SDK", "6.12.0"},
       {"IS Vungle Adapter", "4.3.18"},
       {"InMobi SDK", "10.0.8"},
       {"IS InMobi Adapter", "4.3.15"}},
      {{"Kidoz Package", "1.1.13", day(8, 16)}, {"Kidoz SDK", "8.9.7"}},
      {{"Singular Kids Package", "1.1.23", day(9, 21)}, {"Engine Singular Plugin", "4.0.9"}, {"Singular SDK", "12.0.6"}},
      {{"Super Awesome Package", "1.1.10", day(10, 11)}, {"SuperAwesome SDK", "8.3.6"}},
      {{"Pel Ads Package", "1.1.60", day(10, 12)}, {"Google Exoplayer SDK", "2.12.1"}, {"Android GIF Drawable", "1.2.24"}},
      {{"Pelmora Base Package", "1.3.118", day(10, 12)}},
      {{"Pelmora Subscription Package", SubscriptionFirebaseAnalytics::PACKAGE_VERSION, day(10, 17)}, {"Google Play Services", "18.0.0"}},
      {{"Engine Analytics Package", "1.0.1", day(5, 27)}, {"Engine Analytics Service", "4.0.1"}}};
  for (const std::vector<PackageVersion>& package : packages) DebugConsole::AddSDKVersion(package);
}
