#pragma once
#include <string>
#include <vector>
#include "engine/scene/template.h"
#include "sdk/account/membership/subscription_data.h"

/// What the membership offers: the copy kept from the last time or the one built in, from the first frame on, then the one
/// that its server has now. Each of them raises `onLoad`. It also says where the account's servers are, and which ads may show.
class SubscriptionDataConfig : public Component {
 public:
  static constexpr const char* CONFIG_FILE_NAME = "games_data.json";      // in the player's folder
  static constexpr const char* OVERRIDE_KEY = "subscription_override";    // save key: switches of the console replace the document's

  /// Asks the server anew, unless that is under way.
  static void ReloadServerConfig();

  static inline Event<> onLoad;
  static inline std::vector<GameData> gamesData;
  static inline std::vector<AdvertData> advertData;
  static inline std::vector<AdvertisingApp> advertising_apps;
  static inline std::vector<SubscriptionSettings> settings;
  static inline bool isLoaded = false, isLoadedFromServer = false, isCurrentlyLoading = false;
  static inline bool subscriptionEnabledOnPlatform = false;               // the membership is on offer here
  static inline bool showPromoPanel = true, rewarded_ads_enabled = false;
  static inline std::string subscriptionVideoURL;

  void Created() override;
  void Destroyed() override;
  /// Public for tests: the document as text. The built-in one takes its place when it is older or damaged.
  bool InitData(const std::string& text);

  static inline Ref<SubscriptionDataConfig> instance;
  Template subscriptionTab;                      // of the developers' console; may be none

  BOOST_DESCRIBE_CLASS(SubscriptionDataConfig, (Component), (subscriptionTab), (), ())

 private:
  Routine LoadConfigRoutine();
  void LoadJsonFromCache();
  void UseOwnEntry(GameData& entry);
  static std::string Address();
  static void OverrideLocalSettings(GameData& entry);
  static void OverrideAppConfigSettings(const GameData& entry);
  static void UpdateFirebaseEndPoints(const FirebaseEndpoints& endpoints);
  static void PreloadTextures();
  static void TrackInstall();

  bool useLocalSettings = false;
};

/// Two to four numbers with points between them; a missing one comes before any other. False when either is no version.
bool IsOlderVersion(const std::string& version, const std::string& other);
