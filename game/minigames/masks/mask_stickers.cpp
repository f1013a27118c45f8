#include "engine/data/files.h"
#include "engine/data/picture_file.h"
#include "engine/physics/collider_2d.h"
#include "engine/render/render_target.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/frame/audio/minigame_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/minigames/masks/postcard_controller.h"
#include "game/minigames/masks/postcard_stamp.h"
#include "sdk/save/saved_data.h"

// Stickers hang on the place of the mask, so they move with the face and come into the picture that the rooms show.

namespace {
constexpr int HAT_SIZE = 512;                  // pixels, one for each of a creature's drawing
constexpr float HALF_HAT = 2.56f;              // units, in the creature's own scale
constexpr Vec2 FACE{0, -0.5f}, HALF_FACE{2, 1.7f};     // units from the mask's middle
constexpr float FARTHEST = HALF_HAT - 0.5f;    // from the mask's middle to that of a sticker that is seen whole on it
constexpr float APART = 0.01f;                 // depth between two stickers
constexpr Vec3 BEFORE{0, 0, -1};               // units from a sticker to its stars
}  // namespace

void PostcardController::PlaceSticker(const MaskItemData& row) {
  if (PostcardStamp* stamp = CreateStamp(row, gameCam->ToScreen(mask->Position()))) Admire(*stamp);
}

/// It sticks, and the friend likes it.
void PostcardController::Admire(const PostcardStamp& stamp) {
  stars.Instantiate(nullptr, stamp.Position() + BEFORE);
  Smile();
}

void PostcardController::Smile() {
  if (hero->Animations().Current(1).Name() == "happy") return;
  hero->Animations().Set(1, "happy", false).SetTimeScale(1 / hero->timeScale);         // as quick as ever, however calm the rest of it is
  hero->Animations().Queue(1, "neutral", true);
}

PostcardStamp* PostcardController::CreateStamp(const MaskItemData& row, Vec2 pixels) {
  if (step != Step::Stickers) return nullptr;  // another finger was on it when the list went
  auto* stamp = stampTemplate.Instantiate<PostcardStamp>(stickersHolder.Get());
  if (!stamp) return nullptr;
  idleHint->hasMade = true;
  SoundController::PlayUISound(UISounds::ButtonClick);
  stamp->Init(row.sprite, row.scaleMultInScene, stickerDataHolder->Flipped());
  stamp->OnStickerSort.Add(this, &PostcardController::SortStamps);
  stamp->OnStickerRelease.Add(this, &PostcardController::StickerReleased);
  stamp->OnStickerTouch.Add(this, [this](const Vec3& place) {
    eyeFollower->SetEnabled(true);
    eyeFollower->SetPosition(place);
  });
  stamp->MoveTo(pixels);
  eyeFollower->SetEnabled(false);
  SortStamps(stamp);
  return stamp;
}

void PostcardController::SortStamps(PostcardStamp* stamp) {
  std::erase(activeStickers, Ref<PostcardStamp>(stamp));
  activeStickers.push_back(stamp);
  for (size_t i = 0; i < activeStickers.size(); ++i)
    if (activeStickers[i]) {
      const Vec3 at = activeStickers[i]->Object()->LocalPosition();
      activeStickers[i]->Object()->SetLocalPosition({at.x, at.y, -APART * float(i + 1)});
    }
}

/// Or on the face below it: a moustache goes with any crown.
bool PostcardController::IsOnMask(const Vec3& place) const {
  const Vec2 at = mask->Object()->World().Inverse().Point(place).XY();
  if (Vec2((at.x - FACE.x) / HALF_FACE.x, (at.y - FACE.y) / HALF_FACE.y).LengthSquared() < 1) return true;
  Collider2D::Form form{.points = mask->sprite->Outline(), .reach = 0.3f};
  form.FindBounds();
  Collider2D::Form point{.points = {at}};
  point.FindBounds();
  return form.Touches(point);
}

/// At the mask's edge it moves in a little: the rooms show no more than the picture holds.
void PostcardController::StickerReleased(PostcardStamp* stamp) {
  eyeFollower->SetEnabled(false);
  if (IsOnMask(stamp->Position())) {
    const Vec3 at = stamp->Object()->LocalPosition();
    stamp->Object()->SetLocalPosition({std::clamp(at.x, -FARTHEST, FARTHEST), std::clamp(at.y, -FARTHEST, FARTHEST), at.z});
    SoundController::PlayUISound(UISounds::Pop);
    return Admire(*stamp);
  }
  std::erase(activeStickers, Ref<PostcardStamp>(stamp));
  SoundController::PlayMinigameSound(MinigameSounds::DecorateRemoveItem);
  stamp->Object()->Destroy();
}

void PostcardController::ClearStickers() {
  for (const Ref<PostcardStamp>& stamp : activeStickers) if (stamp) stamp->Object()->Destroy();
  activeStickers.clear();
}

/// The other hand may still hold one beside the face.
void PostcardController::DropLooseStickers() {
  for (const Ref<PostcardStamp>& stamp : activeStickers)
    if (stamp && !IsOnMask(stamp->Position())) {
      stamp->Object()->SetActive(false);       // the mask's picture is drawn before it ends
      stamp->Object()->Destroy();
    }
}

void PostcardController::FlipStickers() {
  SoundController::PlayUISound(UISounds::ButtonClick);
  stickerDataHolder->FlipStickers();
}

/// Mask and stickers as they sit on the face; all else stays clear.
Image PostcardController::DrawHat() const {
  const SceneObject* place = mask->Object();
  hatCamera->SetPosition(place->Position() - Vec3(0, 0, 5));
  hatCamera->Object()->SetAngle(place->Angle());
  hatCamera->orthographicSize = HALF_HAT * place->Scale().y;
  RenderTarget target(HAT_SIZE, HAT_SIZE);
  return target.Draw(*hatCamera) ? target.Read() : Image();
}

/// However the table is left, the mask is worn as far as it was made, unless there is an older one, or the friend is another
/// player's by now.
bool PostcardController::Keep() {
  const bool isMaking = wornMask && (step == Step::Mask || step == Step::Stickers);
  const std::string path = AnimalBehaviour::GetAnimalMaskPath(who);
  if (!isMaking || SavedData::IsLocked() || Files::Exists(path)) return false;
  DropLooseStickers();
  if (!WritePng(path, DrawHat())) return false;
  clothesBeforePause = PlayerDataManager::Instance().GetAnimalClothing(who);
  TakeOffWhatHidesIt();
  return true;
}

/// The system may end a game that was put aside. Who comes back goes on with the mask.
void PostcardController::Paused(bool paused) {
  if (paused) {
    Keep();
  } else if (clothesBeforePause) {
    AnimalBehaviour::ClearMask(who);
    PlayerDataManager::Instance().SetAnimalClothing(who, *std::exchange(clothesBeforePause, std::nullopt));
  }
}

/// A link leads away.
void PostcardController::Disabled() {
  if (Keep()) TempDataManager::Instance().HatRecipientAnimal = who;
}

/// Some clothes can't be worn with a mask.
void PostcardController::TakeOffWhatHidesIt() {
  PlayerDataManager& player = PlayerDataManager::Instance();
  auto clothes = player.GetAnimalClothing(who);
  const TableAsset<SlotAttachmentsData> kinds("SlotAttachmentsData");
  for (const SlotAttachment& kind : kinds->clothAttachments)
    if (auto worn = clothes.find(kind.type); kind.removesMask && worn != clothes.end()) {
      ClothSkinsManager::instance->TryRemoveItemFromAnimalSkin(who, kind.type, worn->second, false);
      clothes.erase(worn);
    }
  player.SetAnimalClothing(who, clothes);
}
