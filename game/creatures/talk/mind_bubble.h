#pragma once
#include "engine/physics/collider_2d.h"
#include "engine/render/drawable.h"
#include "game/frame/input/touchable.h"
#include "game/frame/progress/animal_types.h"

class AnimalBehaviour;

BOOST_DEFINE_ENUM_CLASS(MindBubbleState, BabyEat, AdultEat, Poop, Growup, Love, Heart, Happy, Hungry, AdmiringDrawing)
/// `Feed` and `GrowUp` stay until they are hidden, the others for their time.
BOOST_DEFINE_ENUM_CLASS(MindBubbleType, Feed, AdultFeed, GrowUp, Communicate)

/// The thought bubble over a creature, a newborn or a locked egg: what it needs, or says. Passes taps on to its owner.
class MindBubble : public Touchable {
 public:
  // ---- A time of 0 is the bubble's own ----
  void Show(MindBubbleState state, float customTime = 0, bool postcard = false);
  void ShowRandomEmoji(float customTime = 0);
  /// Fitted into a square of `customSize` drawing pixels; 0: the usual one.
  void ShowCustomIcon(const PictureAsset& icon, float customSize = 0, float customTime = 0);
  void ShowAnimalIcon(AnimalTypes type, float customTime = 0);         // its face
  void Hide();
  bool IsShowing() const { return isShown; }
  /// It offers its owner to grow up.
  bool CanGrowUp() const { return bubleType == MindBubbleType::GrowUp; }

  /// Gets the taps on the bubble too.
  void SetParrentTouchable(Touchable* touchable) { parenTouchable = touchable; }
  float Offset() const { return offset; }
  /// From now on it shows feelings in this creature's own face.
  void SetThinker(AnimalTypes type);
  /// From now on it shows this for that state.
  void ReplaceIcon(MindBubbleState state, const PictureAsset& icon);

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void Created() override;
  void FrameStep() override;

  MindBubbleType bubleType = MindBubbleType::Feed;

 private:
  void ShowFor(float customTime, bool postcard = false);
  void SetIcon(const PictureAsset& icon, float size = 0);

  static constexpr float CONST_MAX_SIZE = 90;      // drawing pixels

  std::vector<PictureAsset> icons;                 // by state
  std::vector<PictureAsset> communicateIcons;
  std::vector<std::string> feelings;               // come to these, in the thinker's face
  Ref<SpriteRenderer> iconPlaceholder;
  Ref<SceneObject> goPostcard;                     // a postcard instead of an icon
  float displayTime = 3;                           // seconds
  float smoothTime = 0.2f;                         // of growing and shrinking, seconds
  float maxScale = 2;
  float pulsateScale = 0.25f, pulsateFrequency = 4;      // while it offers growing up; radians a second
  float offset = 0;                                // above what it belongs to, units
  bool ignoreSpriteSize = false;                   // keeps its authored icon
  Ref<Touchable> animalBaby;                       // its owner: a newborn
  Ref<AnimalBehaviour> animal;                     // or an adult
  Ref<Collider2D> boxCollider2D;

  Ref<Touchable> parenTouchable;
  bool isShown = false;
  float displayTimer = 0, customTime = 0;          // seconds: shown so far, and in all
  float scale = 0, velocity = 0;

  BOOST_DESCRIBE_CLASS(MindBubble, (Touchable), (bubleType), (),
                       (icons, communicateIcons, feelings, iconPlaceholder, goPostcard, displayTime, smoothTime, maxScale, pulsateScale,
                        pulsateFrequency, offset, ignoreSpriteSize, animalBaby, animal, boxCollider2D))
};
