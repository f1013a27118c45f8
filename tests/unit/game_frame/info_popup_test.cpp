/*
 * Takes one popup through all its ways to close: by time, by a tap, and by a tap that sends its
 * icon flying to a target. Both events write a letter into one string, so their order and number
 * are checked together.
 */
#include "engine/ui/ui_canvas.h"
#include "game/frame/ui/info_popup_controller.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class InfoPopupTest : public SavedGameTest {
 protected:
  static void Run(float seconds) {
    // Rounded to whole frames, so that 0.7 seconds stay 42 frames even if the product falls a
    // little short.
    for (int frame = int(seconds * 60 + 0.5f); frame > 0; --frame) Stage::RunFrame(1 / 60.0, false);
  }
};

TEST_F(InfoPopupTest, ClosesByItselfByATapOrByFlying) {
  SceneObject* canvas = SceneObject::Create("Canvas");
  canvas->Add<UiCanvas>();
  SceneObject* object = SceneObject::Create("Info", canvas);
  object->SetActive(false);
  InfoPopupController* popup = object->Add<InfoPopupController>();
  auto part = [&](const char* name) { return SceneObject::Create(name, object); };
  popup->rect = object->Add<UiRect>();
  popup->message = part("Message")->Add<UiText>();
  popup->image = part("Icon")->Add<UiCloseUp>();
  popup->rays = part("Rays")->Add<UiImage>();
  popup->iconTrail = part("Trail")->Add<UiTrail>();
  // Opening, showing and closing take 0.5 + 2 + 0.5 = 3 seconds: nothing is heard after 2.3, and
  // it has closed after 3.3.
  popup->showTime = 2;
  popup->fadeTime = 0.5f;
  std::string heard;
  popup->OnClose.Add([&] { heard += "c"; });
  popup->OnHomeButtonReach.Add([&] { heard += "h"; });

  popup->SetMessage("New!");
  popup->SetImage({}, 1);
  popup->Show();
  Run(0.3f);
  popup->OnPointerClick({});                                 // still opening
  Run(2);
  EXPECT_EQ(heard, "");
  Run(1);
  EXPECT_EQ(heard, "c");
  EXPECT_FALSE(object->IsActive());

  popup->SetIconFlyOutTarget({100, 100, 0});
  popup->Show();
  Run(0.7f);
  popup->OnPointerClick({});
  Run(1.3f);
  // With a target the icon arrives first and the popup closes afterwards, hence h before c.
  EXPECT_EQ(heard, "chc");

  popup->Show();                                             // the target held once
  Run(0.7f);
  popup->OnPointerClick({});
  Run(0.6f);
  EXPECT_EQ(heard, "chcc");

  popup->SetIconFlyOutTarget({100, 100, 0});
  popup->Show();
  Run(0.7f);
  popup->OnPointerClick({});
  Run(0.3f);
  EXPECT_TRUE(popup->iconTrail->Object()->IsActive());
  // Showing it again breaks off the flight. Neither its arrival nor its closing is reported, so
  // only the new round adds a c.
  popup->Show();                                             // something else was won while it flew
  EXPECT_FALSE(popup->iconTrail->Object()->IsActive());
  Run(0.7f);
  popup->OnPointerClick({});
  Run(0.6f);
  EXPECT_EQ(heard, "chccc");
}

}  // namespace
