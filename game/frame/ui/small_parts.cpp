/*
 * Independent helpers: three adjust a text or a mesh once, on their first frame, and one answers
 * clicks with a sound.
 */
#include "game/frame/ui/small_parts.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"

void NotBreakableText::FirstFrame() {
  UiText* label = Find<UiText>();
  if (!label) return;
  std::string text;
  // In UTF-8 the unbreakable blank takes two bytes, so the text is built anew instead of being
  // changed in place.
  for (char c : label->text) c == ' ' ? text += "\u00a0" : text += c;
  label->SetText(std::move(text));
}

void UIClickDisabled::OnPointerClick(const PointerEvent&) {
  const UiGroup* group = Find<UiGroup>();
  if (group && !group->interactable) SoundController::PlayUISound(UISounds::NotEnough);
}

void CustomMeshFilter::FirstFrame() {
  std::vector<Vertex> corners;
  // Corners beyond the end of uvs get a default Vec2.
  for (size_t i = 0; i < verts.size(); ++i) corners.push_back({.position = verts[i], .uv = i < uvs.size() ? uvs[i] : Vec2{}});
  meshFilter->SetMesh(std::move(corners), tris);
}

void MeshRenderedLayer::FirstFrame() {
  if (MeshRenderer* mesh = Find<MeshRenderer>()) mesh->sortingOrder = orderInLayer;
}

REGISTER_COMPONENT(NotBreakableText, UIClickDisabled, CustomMeshFilter, MeshRenderedLayer, PanelSelector, IosAndroidGraphicsSwap)
