/*
 * Shows popups through their manager and checks that at most one is open, that the dimmer catches
 * touches just as long as one is, and that coins are paid and spent correctly. SetUp builds a
 * small scene by hand: a dimmer that Fade uses, the manager, and two popups below it. The tests
 * then go through the manager or call the popups' own buttons, and read the result from the
 * objects, from the saved player and from the text that the show and hide events write.
 */
#include "engine/device/touch.h"
#include "engine/ui/register.h"
#include "game/coins/ad_popups.h"
#include "game/coins/coins_popups.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/ui/fade.h"
#include "game/frame/ui/popups_manager.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class PopupsTest : public SavedGameTest {
 protected:
  void SetUp() override {
    static const bool once = (RegisterInterface(), true);
    ASSERT_TRUE(once);
    dimmer = SceneObject::Create("Dimmer")->Add<UiImage>();
    SceneObject* fade = SceneObject::Create("Fade");
    fade->Add<Fade>();
    // Adding the component has already set the instance, so the image can be handed over here.
    Fade::instance->bg = dimmer;
    SceneObject* object = SceneObject::Create("Popups");
    // Stays off until both popups hang below it with their types set; what the manager does on
    // waking then finds them complete.
    object->SetActive(false);
    popups = object->Add<PopupsManager>();
    settings = AddPopup<PopupController>(Popups::Settings);
    gift = AddPopup<CoinGiftPopup>(Popups::BonusCoins);
    popups->Object()->SetActive(true);
    popups->OnShow.Add([this] { said += "show "; });
    popups->OnHide.Add([this] { said += "hide "; });
  }

  template <class T>
  T* AddPopup(Popups type) {
    SceneObject* object = SceneObject::Create("Popup", popups->Object());
    // Off before the component is added, so that the popup doesn't wake before its type is set and
    // isn't on the screen until it is shown.
    object->SetActive(false);
    T* popup = object->Add<T>();
    popup->popupType = type;
    return popup;
  }
  static void Run(float seconds) {
    for (int frame = int(seconds * 60); frame > 0; --frame) Stage::RunFrame(1 / 60.0, false);
  }

  UiImage* dimmer = nullptr;
  PopupsManager* popups = nullptr;
  PopupController* settings = nullptr;
  CoinGiftPopup* gift = nullptr;
  std::string said;
};

TEST_F(PopupsTest, ShowsOneAtATime) {
  EXPECT_EQ(popups->ShowPopup(Popups::Settings), settings);
  EXPECT_TRUE(popups->IsBlocking());
  EXPECT_TRUE(dimmer->raycastTarget);
  popups->ShowPopup(Popups::BonusCoins);
  EXPECT_FALSE(settings->Object()->IsActive());
  // The second popup hides the first before it shows itself, and the first isn't shown again
  // later.
  EXPECT_EQ(said, "show hide show ");
  EXPECT_TRUE(dimmer->raycastTarget);
  gift->ForceClose();
  EXPECT_FALSE(popups->IsBlocking());
  EXPECT_FALSE(dimmer->raycastTarget) << "else nothing could be touched any more";
}

TEST_F(PopupsTest, NeverLeavesTheScreenDarkWithoutAPopup) {
  popups->ShowPopup(Popups::Settings);
  // A request that can't be met still closes what was open, and the dimmer has to go with it.
  EXPECT_EQ(popups->ShowPopup(Popups::Shop), nullptr);     // isn't in this scene
  EXPECT_FALSE(dimmer->raycastTarget);

  popups->ShowPopup(Popups::Settings);
  CoinGiftPopup* shown = nullptr;
  // The popup is found by its type but isn't a CoinGiftPopup, so the call fails and must leave
  // nothing open.
  EXPECT_FALSE(popups->TryShowPopup(Popups::Settings, shown));         // is another class
  EXPECT_FALSE(settings->Object()->IsActive());
  EXPECT_FALSE(dimmer->raycastTarget);
}

TEST_F(PopupsTest, AnyFingerClosesWhatClosesAnywhere) {
  settings->clickAnywhere = true;
  for (int finger : {0, 1, 5}) {
    popups->ShowPopup(Popups::Settings);
    // Six frames without a touch show that the popup doesn't close by itself.
    Run(0.1f);
    EXPECT_TRUE(popups->IsBlocking());
    Touches::Feed(finger, {10, 10}, TouchPhase::Began);
    Run(0.05f);
    EXPECT_FALSE(popups->IsBlocking()) << finger;
    // Lifted again, so that the next round starts with no finger down.
    Touches::Feed(finger, {10, 10}, TouchPhase::Ended);
    Run(0.05f);
  }
}

TEST_F(PopupsTest, RemovedPopupsAreShownByOtherMeans) {
  popups->RemovePopup(Popups::Settings);
  EXPECT_EQ(popups->ShowPopup(Popups::Settings), nullptr);
  // Removal only keeps the manager from showing it; whoever shows it by other means can still get
  // it here.
  EXPECT_EQ(popups->GetPopup(Popups::Settings), settings);
}

TEST_F(PopupsTest, GiftOfCoinsIsPaidOnceHoweverItCloses) {
  SceneObject* bar = SceneObject::Create("Bar");
  // Off until its fields are filled and the player has 100 coins, so that the bar starts from that
  // count.
  bar->SetActive(false);
  CoinsBar* coins = bar->Add<CoinsBar>();
  coins->text = SceneObject::Create("Count")->Add<UiText>();
  gift->txtCoinsLabel = SceneObject::Create("Label")->Add<UiText>();
  coins->barRect = SceneObject::Create("Icon")->Add<UiRect>();
  coins->coinBarDisplay = bar->Add<UiImage>();
  coins->coinPrefab = Template("ui/flying_coin");
  PlayerDataManager::Instance().Coins = 100;
  bar->SetActive(true);
  int landed = 0;
  coins->onCoinsAdded.Add([&] { ++landed; });

  gift->coinsBar = coins;
  CoinGiftPopup* shown = nullptr;
  ASSERT_TRUE(popups->TryShowPopup(Popups::BonusCoins, shown));
  shown->SetReward(20);
  shown->SetReward(30);                                    // a second box, opened while the first one's coins burst out
  // Rewards add up: 20 and 30 make 50, and the saved coins go from 100 to 150 at once, before the
  // popup closes.
  EXPECT_EQ(shown->txtCoinsLabel->text, "50");
  EXPECT_EQ(PlayerDataManager::Instance().Coins, 150) << "saved while the popup still shows";
  popups->HideAll();
  // Closing after HideAll is a second close, which must not pay the 50 again.
  gift->Close();
  EXPECT_EQ(PlayerDataManager::Instance().Coins, 150);
  // The bar lags behind the saved number on purpose of show: it keeps the old count until the
  // coins arrive, and both rewards arrive as one event.
  EXPECT_EQ(coins->text->text, "100");
  Run(0.6f);
  EXPECT_EQ(coins->text->text, "150");
  EXPECT_EQ(landed, 1);

  // One coin too many is refused and takes nothing; the exact balance is accepted and leaves 0.
  EXPECT_FALSE(gift->TrySpendCoins(151));
  EXPECT_TRUE(gift->TrySpendCoins(150));
  EXPECT_EQ(PlayerDataManager::Instance().Coins, 0);
}

TEST_F(PopupsTest, SellsForCoinsWhatOthersSellForAds) {
  auto* bar = SceneObject::Create("Coins")->Add<CoinsBar>();
  bar->text = SceneObject::Create("Text")->Add<UiText>();
  // One coin below the price of 50, the price itself, and one above.
  for (auto [coins, isSold] : {std::pair{49, false}, {50, true}, {51, true}}) {
    PlayerDataManager::Instance().Coins = coins;
    auto* offer = AddPopup<SimpleAdPopup>(Popups::AdSkipEggHatching);
    offer->coinsBar = bar;
    offer->txtCoins = SceneObject::Create("Price", offer->Object())->Add<UiText>();
    offer->btnWatchAd = SceneObject::Create("Ad", offer->Object())->Add<UiButton>();
    offer->btnCoinsAd = SceneObject::Create("Coins", offer->Object())->Add<UiButton>();
    const UiGroup* price = offer->btnCoinsAd->Object()->Add<UiGroup>();
    std::vector<bool> heard;
    offer->Initialize([&](bool isPaid) { heard.push_back(isPaid); }, 50);
    EXPECT_EQ(offer->txtCoins->text, "50");
    EXPECT_TRUE(offer->TryShow());
    EXPECT_FALSE(offer->btnWatchAd->Object()->IsActive());
    EXPECT_EQ(price->alpha == 1, isSold) << "pale where the player can't pay it";
    offer->OnButtonClick();                      // there are no ads
    // The ad button reports that nothing was paid but leaves the offer open, so the coins button
    // can still be tried.
    EXPECT_EQ(heard, std::vector<bool>{false});
    offer->OnCoinsClick();
    EXPECT_EQ(heard, (std::vector<bool>{false, isSold})) << coins;
    // 50 leaves 0 and 51 leaves 1, while 49 stays as it is and the callback hears false a second
    // time.
    EXPECT_EQ(PlayerDataManager::Instance().Coins, isSold ? coins - 50 : coins);
    Run(1);
    EXPECT_EQ(offer->Object()->IsActive(), !isSold);
  }
  auto* watch = AddPopup<WatchAdPopup>(Popups::AdSkipEggHatching);
  // This kind has only the ad to offer, so without ads it isn't shown at all, unlike the offer
  // above.
  EXPECT_FALSE(watch->TryShow());
}

}  // namespace
