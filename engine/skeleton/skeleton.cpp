/*
 * Keeps a pose as one row of numbers and works out from it where each bone lies in the skeleton's
 * space. A pose starts from rest with what code has set on the slots, may then be changed in its
 * channels, and is finished by placing the bones. Pulls and a return to setup only mark the pose
 * as stale.
 */
#include "engine/skeleton/skeleton.h"

Skeleton::Skeleton(SkeletonAsset asset) : data(std::move(asset)) {
  fallback = data->FindSkin("default");
  for (size_t i = 0; i < data->Bones().size(); ++i) rest.insert(rest.end(), {0, 0, 0, 1, 1, 0});
  // Slot colours follow the bones and start at 1, which changes nothing: with two bones the first
  // slot's red is number 12.
  rest.resize(rest.size() + data->Slots().size() * SLOT_CHANNELS, 1);
  channels = rest;
  world.resize(data->Bones().size());
  slots.resize(data->Slots().size());
  looks.resize(slots.size());
  SetSlotsToSetup();
  EndPose();
}

void Skeleton::SetSkin(std::shared_ptr<Skin> value) {
  skin = std::move(value);
  // Looks hold bare pointers to attachments, so none may survive the skin it came from.
  std::fill(looks.begin(), looks.end(), Look());
  bounds = {};
}

bool Skeleton::SetAttachment(std::string_view slot, std::string_view attachment) {
  int index = data->FindSlot(slot);
  if (index < 0) return false;
  // The first outlasts new poses; the second shows the change before the next one.
  slots[index].attachment = slots[index].shown = attachment.empty() ? -1 : data->AttachmentNumber(attachment);
  return true;
}

std::string_view Skeleton::GetAttachment(std::string_view slot) const {
  int index = data->FindSlot(slot);
  return index < 0 || slots[index].shown < 0 ? std::string_view() : data->AttachmentName(slots[index].shown);
}

void Skeleton::SetSlotColor(std::string_view slot, const Color& color) {
  if (int index = data->FindSlot(slot); index >= 0) slots[index].color = color;
}

void Skeleton::SetSlotsToSetup() {
  for (size_t i = 0; i < slots.size(); ++i) {
    const SkeletonData::Slot& setup = data->Slots()[i];
    slots[i] = {setup.attachment, setup.attachment, setup.color};
  }
  order = nullptr;
  stale = true;
}

void Skeleton::PullBone(int bone, Vec2 to, float share) {
  auto found = std::ranges::find_if(pulls, [bone](const Pull& pull) { return pull.bone == bone; });
  if (share <= 0) {
    if (found == pulls.end()) return;
    pulls.erase(found);
  } else if (found == pulls.end()) {
    pulls.push_back({bone, to, share});
  } else if (found->to == to && found->share == share) {
    // A puller repeats its call every step; an unchanged pull must not make the pose stale.
    return;
  } else {
    *found = {bone, to, share};
  }
  stale = true;
}

void Skeleton::BeginPose() {
  std::copy(rest.begin(), rest.end(), channels.begin());
  for (SlotState& slot : slots) slot.shown = slot.attachment;
  order = nullptr;
}

void Skeleton::EndPose() {
  const float* channel = channels.data();
  for (size_t i = 0; i < world.size(); ++i, channel += BONE_CHANNELS) {
    const SkeletonData::Bone& bone = data->Bones()[i];
    float turn = channel[0] * DEG_TO_RAD, lean = channel[5] * DEG_TO_RAD;
    float cosine = 1, sine = 0;
    if (turn != 0) cosine = std::cos(turn), sine = std::sin(turn);
    float leanCosine = cosine, leanSine = sine;
    // Lean turns only the y axis: turn 30 and lean 10 put x at 30 degrees and y at 130.
    if (lean != 0) leanCosine = std::cos(turn + lean), leanSine = std::sin(turn + lean);
    BonePose pose;
    pose.x = Vec2{cosine, sine} * channel[3];
    pose.y = Vec2{-leanSine, leanCosine} * channel[4];
    pose.origin = bone.offset + Vec2{channel[1], channel[2]};
    if (bone.parent >= 0) {
      // Parents stand before their children, so this one is already placed in this pass, pull
      // included.
      const BonePose& parent = world[bone.parent];
      auto direction = [&](Vec2 v) { return parent.x * v.x + parent.y * v.y; };
      pose = {direction(pose.x), direction(pose.y), parent.origin + direction(pose.origin)};
    }
    world[i] = pose;
    for (const Pull& pull : pulls)
      if (pull.bone == int(i)) world[i].origin = Lerp(pose.origin, pull.to, pull.share);
  }
}
