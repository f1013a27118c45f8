#pragma once
#include "engine/data/table.h"
#include "engine/ui/pointer.h"
#include "game/creatures/skins/make_up_data.h"
#include "game/frame/audio/lasting_sound.h"
#include "game/frame/ui/item_button.h"

/// A tool on the make-up table. Taken up it paints with its tip; let go it waits in the corner until the make-up is done.
class MakeUpTool : public ItemButton, public PointerDragHandler, public PointerClickHandler {
 public:
  void MirrorFor(FaceDirection side);          // a brush for the cheeks comes from their side
  void SetData(const TableAsset<MakeUpToolData>& toolData, float delay);      // it grows into its place after a while
  const MakeUpToolData& Data() const { return *data; }
  void Show(bool isEnabled);
  void MoveToInitialPosition();
  void PlayPaintingSound();
  void StopPaintingSound();
  Vec2 Tip() const;                            // pixels

  /// It comes to a finger that rubs the face itself.
  void PaintAt(Vec2 pixels);
  void LeaveFace();                            // that finger is lifted

  void OnPointerClick(const PointerEvent&) override;     // it shows that it can be taken
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void Created() override;
  void FrameStep() override;
  void Disabled() override { StopPaintingSound(); }

  Event<MakeUpTool*> OnToolClick;              // it is taken from the table, or its corner
  Event<> OnTakenUp;                           // also by a finger on the face
  Event<MakeUpTool*> OnToolMove;               // its tip is somewhere else

  Ref<UiImage> picture;
  float restAngle = -12, applyAngle = 20;      // degrees, in its place and while it paints

  BOOST_DESCRIBE_CLASS(MakeUpTool, (ItemButton), (picture, restAngle, applyAngle), (), ())

 private:
  TableAsset<MakeUpToolData> data;
  void TakeUp();
  void LetGo();
  void LeaveHand();
  void MoveTo(Vec2 pixels);
  float AngleInUse() const { return isMirrored ? -90 - applyAngle : applyAngle; }        // its tip points up and left at 0

  bool isShown = true;                         // on the table or in use
  bool isMirrored = false;
  bool isCurrentlyActive = false;              // in the player's hand
  bool isHeld = false;                         // by a finger of its own
  Vec2 initialPos;                             // anchored, in its place
  float stillFor = 0;                          // seconds since it last moved
  LastingSound currentAudioSource;
};
