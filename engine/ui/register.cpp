/*
 * Registers the interface's components and gives it two places in the frame: input becomes pointer
 * events in one phase, controls are animated and laid out in the other.
 */
#include "engine/ui/register.h"
#include "engine/device/keyboard.h"
#include "engine/device/touch.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/stage.h"
#include "engine/ui/layout_pass.h"
#include "engine/ui/raycaster.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_field.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_layout.h"
#include "engine/ui/ui_list.h"
#include "engine/ui/ui_skeleton.h"
#include "engine/ui/ui_wheel.h"

void RegisterInterface() {
  static bool done = false;
  // A second call would add both phases again, and everything in them would run twice a frame.
  if (std::exchange(done, true)) return;
  ClassRegistry::Add<UiRect, UiCanvas, UiGroup, UiMask, UiImage, UiText, UiButton, UiToggle, UiSlider, UiScrollbar, UiScrollView,
                     UiList, UiField, UiDropdown, UiLayout, UiLayoutItem, UiFit, UiPointerEvents, UiRaycaster, WorldRaycaster, UiWheel, UiSkeleton>();

  Stage::AddPhase(Phase::Input, [](float) {
    // Touches must be up to date before Pointers turns them into events.
    Touches::StartFrame();
    Keyboard::StartFrame();
    Pointers::Step();
  });
  Stage::AddPhase(Phase::Follow, [](float) {
    UiControl::StepAll(Clock::UnscaledDeltaTime());
    UiLayoutPass::Run();
  });
}
