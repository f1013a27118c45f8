/*
 * Follows the cover that closes over one scene and opens on the next, along with what depends on
 * it: touches, sounds, the global message, the title's loader and links into rooms. SetUp creates
 * the cover, the sounds and the message from their templates and counts the cover's two events. A
 * test then calls ShowLoadingScreen, runs about a second until the cover is closed, calls
 * HideLoadingScreen and runs again. State is read between the runs, since most of the rules
 * concern the time in between.
 */
#include "engine/scene/template.h"
#include "engine/ui/register.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/deep_link_handler.h"
#include "game/frame/scenes/loader.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/global_message.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class TransitionTest : public SavedGameTest {
 protected:
  void SetUp() override {
    static const bool once = (RegisterInterface(), RegisterSounds(), true);
    ASSERT_TRUE(once);
    Template("frame/scene_transition").Instantiate();
    Template("frame/sound_controller").Instantiate();
    Template("frame/global_message").Instantiate();
    ASSERT_TRUE(SceneTransitionController::instance);
    Cover().onScreenShown.Add([this] { ++timesShown; });
    Cover().onScreenHidden.Add([this] { ++timesHidden; });
  }
  // Only the stage moves on; no test here listens to the mixer.
  static void Run(float seconds) {
    for (int frame = int(seconds * 60 + 0.5f); frame > 0; --frame) Stage::RunFrame(1 / 60.0, false);
  }
  static SceneTransitionController& Cover() { return *SceneTransitionController::instance; }
  static SceneObject* Screen() { return Cover().Object()->FindChild("Screen"); }
  static float Alpha(const char* part) { return Screen()->FindChild(part)->Find<UiImage>()->GetColor().a; }

  int timesShown = 0, timesHidden = 0;
};

TEST_F(TransitionTest, CoversWhileTheScenesChangeAndCatchesEveryTouchMeanwhile) {
  GlobalMessage::instance->Show("Here");
  Cover().ShowLoadingScreen(true, 0);
  // Touches are caught from the call itself, before a single frame has run.
  EXPECT_TRUE(Cover().FadeActive && Cover().RaycastBlock()->raycastTarget);
  EXPECT_FALSE(GlobalMessage::IsActive());
  Run(0.7f);
  EXPECT_EQ(Alpha("Caption"), 0) << "not before the cover is half closed";
  // After 42 frames the cover is still closing; the event comes by frame 66, when it is shut.
  EXPECT_EQ(timesShown, 0);
  Run(0.4f);
  EXPECT_EQ(timesShown, 1);

  Run(1.3f);                                 // two steps of the paws
  EXPECT_EQ(Alpha("Caption"), 1);
  EXPECT_EQ(Alpha("Paws/Paw1"), 0.5f);
  // The second step lights the second paw and has already dimmed the first again.
  EXPECT_EQ(Alpha("Paws/Paw2"), 1);
  EXPECT_EQ(Alpha("Paws/Paw3"), 0.5f);

  Cover().HideLoadingScreen(0.5f, true);
  // The delay of 0.5 and about a second of opening end between 1.4 and 1.6 seconds; the paws are
  // gone before that.
  Run(1.4f);
  EXPECT_TRUE(Cover().FadeActive);
  EXPECT_EQ(Alpha("Paws/Paw2"), 0);
  Run(0.2f);
  EXPECT_EQ(timesHidden, 1);
  EXPECT_FALSE(Cover().FadeActive || Cover().RaycastBlock()->raycastTarget || Screen()->IsActive());
}

TEST_F(TransitionTest, WhoHearsThatItOpenedMayCloseItAgain) {
  // Closes the cover from inside the event that says it has opened.
  Cover().onScreenHidden.Add([] { Cover().ShowLoadingScreen(true, 0); });
  Cover().ShowLoadingScreen(true, 0);
  Run(1.1f);
  Cover().HideLoadingScreen(0, true);
  // Long enough to open and to close once more.
  Run(2.2f);
  EXPECT_EQ(timesShown, 2);
  // What the opening does at its end must not undo the new closing, or touches would get through a
  // shut cover.
  EXPECT_TRUE(Cover().FadeActive && Cover().RaycastBlock()->raycastTarget && Screen()->IsActive());
}

TEST_F(TransitionTest, SoundsAreSilentFromTheClosingOnUntilItIsOpen) {
  const SoundAsset hum(SoundClip::FromSamples(std::vector<int16_t>(32000, 8000), 32000));
  const SoundOptions always{.evenDuringTransition = true};
  auto isHeard = [&](const SoundOptions& options) { return SoundController::PlayAudioClip(hum, options) != nullptr; };
  EXPECT_TRUE(isHeard({}));
  Cover().ShowLoadingScreen(true, 0);
  // While the cover closes nothing new is heard, not even with the option that helps during the
  // opening below.
  EXPECT_FALSE(isHeard({}) || isHeard(always));
  Run(1.1f);
  Cover().HideLoadingScreen(0, true);
  EXPECT_FALSE(isHeard({}));
  EXPECT_TRUE(isHeard(always)) << "a room that opens may greet";
  Run(1.1f);
  EXPECT_TRUE(isHeard({}));
}

TEST_F(TransitionTest, ASecondCoverLeavesTheFirstInPlace) {
  SceneTransitionController* first = &Cover();
  Template("frame/scene_transition").Instantiate();
  Run(0.1f);
  // The instance stays with whoever came first, so events and state that others hold on to remain
  // valid.
  EXPECT_EQ(SceneTransitionController::instance, first);
}

TEST_F(TransitionTest, ScenesChangeEvenWithoutACoverToShow) {
  // Destroyed at once, because a second cover would otherwise give way to the first.
  Cover().Object()->DestroyNow();
  SceneObject::Create("Bare")->Add<SceneTransitionController>();
  // The counters from SetUp hung on the destroyed cover and have to be added again.
  Cover().onScreenShown.Add([this] { ++timesShown; });
  Cover().onScreenHidden.Add([this] { ++timesHidden; });
  Cover().ShowLoadingScreen(true, 0);
  Run(1.1f);
  // With no image to fade, the events still come in the same time, and whoever waits for them goes
  // on.
  EXPECT_EQ(timesShown, 1);
  Cover().HideLoadingScreen(0, true);
  Run(1.1f);
  EXPECT_EQ(timesHidden, 1);
  EXPECT_FALSE(Cover().FadeActive);
}

TEST_F(TransitionTest, TheTitleLoadsEvenWithoutALogo) {
  SceneObject* screen = SceneObject::Create("Screen");
  // Off while the fields are filled, so that the loader wakes with its bar in place; the logo is
  // left unset.
  screen->SetActive(false);
  SceneObject* bar = SceneObject::Create("Bar", screen);
  Loader* loader = screen->Add<Loader>();
  loader->progressBarHolder = bar;
  loader->progressBar = bar->Add<ProgressBar>();
  screen->SetActive(true);
  Run(0.1f);
  EXPECT_TRUE(bar->IsActive());
}

TEST_F(TransitionTest, AMessageStaysForFourSecondsAndTheDimmedScreenAsLongAsItIsWanted) {
  GlobalMessage& message = *GlobalMessage::instance;
  SceneObject* panel = message.Object()->FindChild("Panel");
  message.Show("No more eggs today");
  Run(3);
  // A blank text keeps the words on the screen but starts the four seconds anew: 6.5 seconds after
  // the first call the panel is still there, and 4.5 after this one it is gone.
  message.Show(" ");
  EXPECT_EQ(panel->FindChild("Label")->Find<UiText>()->text, "No more eggs today");
  Run(3.5f);
  EXPECT_TRUE(panel->IsActive());
  message.ToggleFade(true);
  Run(1);
  EXPECT_FALSE(panel->IsActive());
  // The dimmed screen counts as active on its own, without the panel, until it is switched off and
  // has faded.
  EXPECT_TRUE(GlobalMessage::IsActive());
  message.ToggleFade(false);
  Run(0.7f);
  EXPECT_FALSE(GlobalMessage::IsActive());
}

// Notes the scenes it is sent to and doesn't change to them, so that a test can see that a request
// passed through the room.
struct LeftRoom : Room {
  void ToScene(Scenes scene) override { left.push_back(scene); }
  std::vector<Scenes> left;
  BOOST_DESCRIBE_CLASS(LeftRoom, (Room), (), (), ())
};

TEST_F(TransitionTest, LinkLeavesARoomInOrder) {
  LeftRoom* room = SceneObject::Create("Room")->Add<LeftRoom>();
  // Set by hand, as the link handler looks here for the room to leave.
  Room::current = room;
  DeepLinkHandler* links = SceneObject::Create("Links")->Add<DeepLinkHandler>();
  for (const char* name : {"SecondRoom", "PelmoraIntro"}) links->OpenScene(name);
  // Both links went through the room's own ToScene, in the order they came; the second name leads
  // to IntroScene.
  EXPECT_EQ(room->left, (std::vector{Scenes::SecondRoom, Scenes::IntroScene})) << "or its creatures' places are lost";
  EXPECT_TRUE(TempDataManager::Instance().TutorialMode) << "a new player, though no title came first";
}

}  // namespace
