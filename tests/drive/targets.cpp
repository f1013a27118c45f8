/*
 * Finds objects in the loaded scenes by a written path and puts into words where they are, what
 * they show and what they are made of. The searches walk each scene from its roots, parents before
 * children, and include inactive objects. A path is names parted by "/", where "@" asks for a
 * component type instead of a name and "#" with a number at the end says which match to begin
 * with. The pointers handed out belong to the scene and are good only as long as their objects
 * live.
 */
#include "tests/drive/targets.h"
#include <set>
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/physics/collider_2d.h"
#include "engine/render/camera.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene.h"
#include "engine/skeleton/animated_skeleton.h"
#include "engine/text/text_renderer.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_canvas.h"
#include "engine/ui/ui_text.h"

namespace {

// "@UiText" fits any object that has a component of exactly that type name; a base type's name
// doesn't fit. Other names are compared whole.
bool Answers(const SceneObject* object, std::string_view name) {
  if (name.empty() || name.front() != '@') return object->Name() == name;
  for (const Component* component : object->Components())
    if (component->Type().name == name.substr(1)) return true;
  return false;
}

/// True when the names before the last one are found among the object's parents, in that order.
bool HasAncestors(const SceneObject* object, const std::vector<std::string>& names) {
  // Others may stand in between: "Room/Door" also finds a Door on a Wall in a Room. Names must not
  // be empty, or the subtraction wraps around; FindTargets sees to that.
  size_t left = names.size() - 1;
  for (const SceneObject* at = object->Parent(); at && left; at = at->Parent())
    if (Answers(at, names[left - 1])) --left;
  return left == 0;
}

// The visitor must not add or remove children, as their list is being walked.
template <class Visit>
void VisitAll(SceneObject* object, Visit&& visit, int depth = 0) {
  visit(object, depth);
  for (SceneObject* child : object->Children()) VisitAll(child, visit, depth + 1);
}

}  // namespace

std::vector<SceneObject*> FindTargets(const std::string& path) {
  const size_t sign = path.rfind('#');
  // Without "#" the first match is meant, and the substr below keeps the whole path. If no number
  // follows the "#", nothing is found.
  const std::optional<int> number = sign == path.npos ? 1 : ParseInt(path.substr(sign + 1));
  std::vector<std::string> names = Split(path.substr(0, sign), '/');
  std::erase(names, "");
  std::vector<SceneObject*> found;
  if (names.empty() || !number) return found;
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots())
      VisitAll(root, [&](SceneObject* object, int) {
        if (Answers(object, names.back()) && HasAncestors(object, names)) found.push_back(object);
      });
  // Active objects come first, each group in the order of the walk, so "#2" means the second
  // active one if there are two.
  std::stable_partition(found.begin(), found.end(), [](const SceneObject* object) { return object->IsActive(); });
  // Drops those before the wanted one and keeps those after it: "#3" of five leaves three. Zero or
  // less drops nothing, and a number beyond the last leaves an empty list.
  found.erase(found.begin(), found.begin() + std::clamp(*number - 1, 0, int(found.size())));
  return found;
}

std::optional<Vec2> MiddleOnScreen(SceneObject* object) {
  if (const UiRect* rect = object->Find<UiRect>()) return ScreenArea(*rect).Center();
  Camera* camera = Camera::Main();
  if (!camera) return {};
  // The collider goes before the picture, as it is what a touch in the room has to hit.
  if (Collider2D* collider = object->FindInChildren<Collider2D>(false)) return camera->ToScreen(Vec3(collider->Bounds().Center()));
  if (Drawable* drawable = object->FindInChildren<Drawable>(false)) return camera->ToScreen(Vec3(drawable->Bounds().Center()));
  return {};
}

SceneObject* FindCovered() {
  SceneObject* covered = nullptr;
  for (Scene* scene : SceneLoader::All())
    for (SceneObject* root : scene->Roots())
      VisitAll(root, [&](SceneObject* object, int) {
        const UiRect* rect = object->Find<UiRect>();
        // Keeps the first one found. The walk can't be stopped, so the remaining visits just
        // return.
        if (covered || !rect || !object->IsActive() || !object->Find<PointerPressHandler>()) return;
        const Rect area = ScreenArea(*rect);
        // What is wider than half the screen is passed over, even if a cutout lies on it.
        if (area.width > Screen::Width() / 2) return;
        for (const Rect& cutout : Device::Cutouts())
          if (area.Overlaps(cutout)) covered = object;
      });
  return covered;
}

std::string ShownText(SceneObject* object) {
  if (UiText* text = object->FindInChildren<UiText>()) return text->text;
  if (TextRenderer* text = object->FindInChildren<TextRenderer>()) return text->text;
  return {};
}

std::string ShownClothes(SceneObject* object) {
  std::set<std::string> names;
  if (auto* skeleton = object->FindInChildren<AnimatedSkeleton>())
    for (const Skin::Entry& part : skeleton->Pose().GetSkin()->Entries()) {
      const std::vector<std::string> path = Split(part.attachment->path, '/');           // "clothes/Hat/Straw#front"
      // Front and back pieces of one garment share a name before the "#", so
      // "clothes/Hat/Straw#front" and its other half give one "Straw". FriendsAreDressed relies on
      // the names being sorted and parted by spaces.
      if (path.front() == "clothes" || path.front() == "makeup") names.insert(path.back().substr(0, path.back().find('#')));
    }
  return Join({names.begin(), names.end()}, " ");
}

std::string Describe(SceneObject* object) {
  auto point = [](const Vec3& v) { return Text("(", v.x, ", ", v.y, ", ", v.z, ")"); };
  std::string text = Text(object->Path(), "  at ", point(object->Position()), "  scale ", point(object->Scale()), "  ",
                          object->IsActive() ? "active" : "inactive", object->tag.empty() ? "" : "  tag ", object->tag);
  for (const Component* component : object->Components()) {
    text += Text("\n  ", component->Type().name, component->IsEnabled() ? "" : " (off)");
    // Shows just the fields that the component's type lists, each as the text its own writer
    // gives.
    for (const ComponentType::Field& field : component->Type().fields)
      text += Text("\n    ", field.name, ": ", field.write(*component).ToText());
  }
  return text;
}

std::string DescribeScenes() {
  std::string text;
  for (Scene* scene : SceneLoader::All()) {
    text += Text(text.empty() ? "" : "\n", "[", scene->Name(), "]");
    for (SceneObject* root : scene->Roots())
      VisitAll(root, [&](SceneObject* object, int depth) {
        // Roots are indented by two spaces and each level by two more. The types follow with "@",
        // the form in which FindTargets takes them.
        text += Text("\n", std::string(size_t(depth + 1) * 2, ' '), object->Name(), object->IsActive() ? "" : " (inactive)");
        for (const Component* component : object->Components()) text += Text(" @", component->Type().name);
      });
  }
  return text;
}
