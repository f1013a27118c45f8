#pragma once
#include "engine/render/picture.h"
#include "game/creatures/skins/item_slots.h"

/// Which of a tool's pictures: the main one, or one that fits a state of the eyes.
BOOST_DEFINE_ENUM_CLASS(MakeUpSlot, Main, EyelidsOpen, EyelashClosed, EyelashHappy)

/// How make-up of a kind comes onto the face: painted, or clearer with each stroke over it.
BOOST_DEFINE_ENUM_CLASS(MakeUpApplyMode, Paint, EyelashesPaint, FadeIn, BlushPaint)

BOOST_DEFINE_ENUM_CLASS(FaceDirection, Left, Right, Front)

struct SpineMakeUpAttachment : SpineAttachmentInfo {
  MakeUpSlot slotType = MakeUpSlot::Main;
};
BOOST_DESCRIBE_STRUCT(SpineMakeUpAttachment, (SpineAttachmentInfo), (slotType))

/// What make-up of one kind fills.
struct MakeUpSlotAttachment {
  std::string spineSkinTemplateName;           // in the creatures' rig
  MakeUpType type = MakeUpType::Eyelids;
  MakeUpApplyMode makeUpApplyMode = MakeUpApplyMode::Paint;
  bool loadInMainScene = false;                // creatures in the rooms show it
  bool isUsingSameNames = false;               // parts of the same name fill one slot after the other
  std::vector<SpineMakeUpAttachment> attachments;

  void CheckNames(const NameFault& fault) const { CheckSlots(*this, fault); }
};
BOOST_DESCRIBE_STRUCT(MakeUpSlotAttachment, (), (spineSkinTemplateName, type, makeUpApplyMode, loadInMainScene, isUsingSameNames, attachments))

struct MakeUpSlotAttachmentData {
  const MakeUpSlotAttachment* Find(MakeUpType type) const { return FindBy(makeUpAttachmentsList, &MakeUpSlotAttachment::type, type); }

  std::vector<MakeUpSlotAttachment> makeUpAttachmentsList;       // one for each kind
};
BOOST_DESCRIBE_STRUCT(MakeUpSlotAttachmentData, (), (makeUpAttachmentsList))

/// A tool and the make-up that it paints: content/resources/MakeUp/KIND/NAME.json
struct MakeUpToolData {
  const std::string& Name() const { return toolName; }
  MakeUpType Type() const { return makeUpType; }
  const PictureAsset* PartPicture(size_t, const SpineMakeUpAttachment& part) const {
    auto found = makeUpSprites.find(part.slotType);
    return found == makeUpSprites.end() ? nullptr : &found->second;
  }

  std::string toolName;
  MakeUpType makeUpType = MakeUpType::Eyelids;
  std::map<MakeUpSlot, PictureAsset> makeUpSprites;
  // ---- In the make-up scene ----
  PictureAsset toolSprite;                     // its tip is the upper left end
  FaceDirection makeUpAreaDirection = FaceDirection::Left;       // the side that is painted first
  FaceDirection animationFaceDirection = FaceDirection::Left;    // at the start; in front it keeps its pose for all sides
  int applyIterations = 2;                     // sides that are painted one after the other
  bool enableEyeFollow = false;                // the creature looks at the tool
};
BOOST_DESCRIBE_STRUCT(MakeUpToolData, (),
                      (toolName, makeUpType, makeUpSprites, toolSprite, makeUpAreaDirection, animationFaceDirection, applyIterations, enableEyeFollow))
