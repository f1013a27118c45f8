/*
 * Turns a parsed skeleton into bones, slots, shapes, skins and animations, logging what doesn't
 * fit and going on with a substitute or without it. Bones, slots, shapes and skins are read in
 * that order, since each step looks up what the earlier ones stored. Animations take two steps:
 * they are gathered by name from this file and its includes, then each is resolved into a draft
 * that still has names and file values, and Finish flattens the draft into numbered channels and
 * scaled keys. `where` changes along the way, so that messages name the file an animation came
 * from.
 */
#include "engine/skeleton/skeleton_reader.h"
#include <numeric>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/drawing_places.h"
#include "engine/data/files.h"
#include "engine/data/name_check.h"
#include "engine/skeleton/skeleton.h"

namespace {

constexpr float PIXEL = 0.01f;                       // units

// Properties of a bone in the order of the pose's channels, with what turns the file's axes into ours.
struct Property {
  std::string_view name;
  // Multiplied into the values only in Finish; drafts keep the file's numbers. The minus signs
  // come from y, which points down in the file and up in the pose.
  float factor;
  bool flipsInMirror;
};
// The index in this table is also the channel's offset within its bone, so the order can't change
// without changing the pose's channels.
constexpr Property PROPERTIES[] = {{"rot", -1, true}, {"x", PIXEL, true}, {"y", -PIXEL, false},
                                   {"sx", 1, false}, {"sy", 1, false}, {"shear", -1, true}};

int FindProperty(std::string_view name) {
  for (int i = 0; i < int(std::size(PROPERTIES)); ++i)
    if (PROPERTIES[i].name == name) return i;
  return -1;
}

// "hand_l" becomes "hand_r" and the reverse; a name without either ending comes back as it is.
std::string OtherSide(std::string name) {
  if (name.ends_with("_l")) name.back() = 'r';
  else if (name.ends_with("_r")) name.back() = 'l';
  return name;
}

}  // namespace

void SkeletonReader::Complain(const Json& at, const std::string& what) {
  LogError(Text(where, ":", at.Line(), ": ", what));
}

bool SkeletonReader::Read(const Json& json) {
  // At least one bone must exist, because bone 0 stands in for unknown ones and `rests[0]` is the
  // origin of every shape.
  if (json["bones"].Size() == 0) return Complain(json, "there are no bones"), false;
  usualMix = json["mix"].Float();
  ReadBones(json["bones"]);
  ReadSlots(json["slots"]);
  ReadShapes(json["meshes"]);
  for (const auto& [name, skin] : json["skins"].Object()) ReadSkin(name, skin, json["slots"].List());
  for (const Json& slot : json["slots"].List()) {
    const std::string& name = slot["name"].TextHere();
    for (const Json& part : slot["atts"].List()) CheckPart(name, part.TextHere(), part);
    // A slot without "atts" is checked for the one name it starts with, which is its own name if
    // "att" is missing. A slot with "as" takes its name from elsewhere and is passed over.
    if (!slot.Has("atts") && !slot.Has("as")) CheckPart(name, slot.Has("att") ? slot["att"].TextHere() : name, slot);
  }

  Include(json, where);
  // Runs after all includes are gathered, so that an animation can start from one in another file,
  // whatever their order.
  for (const auto& [name, animation] : written) Finish(name, GetDraft(name));
  std::sort(data.animations.begin(), data.animations.end(), [](const Animation& a, const Animation& b) { return a.name < b.name; });
  return true;
}

void SkeletonReader::ReadBones(const Json& json) {
  for (const Json& bone : json.List()) {
    Vec2 rest{bone["x"].Float(), bone["y"].Float()};
    if (const std::string& place = bone["at"].TextHere(); !place.empty()) {
      // A known place in the drawing takes precedence over "x" and "y".
      if (DrawingPlaces::Exists(place)) rest = DrawingPlaces::InDrawing(place);
      else Complain(bone, "no drawing marks the place '" + place + "'");
    }
    int parent = -1;
    if (const std::string& name = bone["parent"].TextHere(); !name.empty()) {
      // Finds only bones already stored, hence parents must stand before their children. With an
      // unknown parent the bone is kept as a root.
      parent = data.FindBone(name);
      if (parent < 0) Complain(bone, "bone '" + name + "' doesn't stand before its child '" + bone["name"].Text() + "'");
    }
    rests.push_back(rest);
    // The offset from the parent in units with y up: a parent at (100, 200) and a child at (130,
    // 150) give (0.3, 0.5). A bone without a parent is measured from the first bone, whose own
    // offset is therefore zero; `rests` must be filled before this line for that to work.
    data.bones.push_back({bone["name"].Text(), parent, (rest - rests[std::max(parent, 0)]) * Vec2{PIXEL, -PIXEL}});
  }
}

void SkeletonReader::ReadSlots(const Json& json) {
  for (const Json& slot : json.List()) {
    SkeletonData::Slot made;
    made.name = slot["name"].Text();
    made.bone = data.FindBone(slot["bone"].TextHere());
    if (made.bone < 0) {
      Complain(slot, "slot '" + made.name + "' follows the unknown bone '" + slot["bone"].Text() + "'");
      made.bone = 0;
    }
    const Json* attachment = slot.Object().Find("att");
    // A missing "att" means the slot's own name, while an explicit null leaves the slot with the
    // default it was made with.
    if (!attachment) made.attachment = data.AttachmentNumber(made.name);
    else if (!attachment->IsNull()) made.attachment = data.AttachmentNumber(attachment->TextHere());
    if (slot.Has("color")) made.color = ParseColor(slot["color"].TextHere()).value_or(Color::WHITE);
    data.slots.push_back(std::move(made));
  }
  // A second pass, since "with" and "as" may name a slot further down the list. Every entry made
  // exactly one slot, so `json[i]` and `data.slots[i]` belong together.
  for (size_t i = 0; i < data.slots.size(); ++i) {
    auto other = [&](const char* option) {
      const std::string& name = json[i][option].TextHere();
      int slot = name.empty() ? -1 : data.FindSlot(name);
      if (!name.empty() && (slot < 0 || slot == int(i))) Complain(json[i], Text("'", option, "': there is no other slot '", name, "'"));
      // A slot that names itself gets -1, the same as one that names nothing.
      return slot == int(i) ? -1 : slot;
    };
    data.slots[i].with = other("with");
    data.slots[i].as = other("as");
  }
}

void SkeletonReader::ReadShapes(const Json& json) {
  for (SkeletonData::Slot& slot : data.slots) {
    auto shape = std::make_shared<SlotShape>();
    shape->origin = rests[0];
    const Json& mesh = json[slot.name];
    for (const Json& name : mesh["bones"].List()) {
      int bone = data.FindBone(name.TextHere());
      if (bone < 0) Complain(name, "the mesh of '" + slot.name + "' follows the unknown bone '" + name.Text() + "'");
      else if (shape->bones.size() == SlotShape::MOST_BONES) Complain(name, "the mesh of '" + slot.name + "' follows too many bones");
      else shape->bones.push_back({bone, rests[bone]});
    }
    // Without a usable bone the shape follows the slot's bone alone, and a "grid" is then ignored.
    // Otherwise the grid is held within 1 to 64: [0, 100] becomes 1 column and 64 rows.
    if (shape->bones.empty()) {
      shape->bones.push_back({slot.bone, rests[slot.bone]});
    } else if (mesh.Has("grid")) {
      shape->columns = std::clamp(int(mesh["grid"][0].Int()), 1, 64);
      shape->rows = std::clamp(int(mesh["grid"][1].Int()), 1, 64);
    }
    slot.shape = std::move(shape);
  }
  for (const auto& [name, mesh] : json.Object())
    if (data.FindSlot(name) < 0) Complain(mesh, "there is no slot '" + name + "' for this mesh");
}

// `slots` must be the list that ReadSlots read, because its entries are matched with `data.slots`
// by index.
void SkeletonReader::ReadSkin(const std::string& name, const Json& json, const JsonList& slots) {
  auto skin = std::make_shared<Skin>(name);
  if (const std::string& drawing = json["drawing"].TextHere(); !drawing.empty()) {
    const std::vector<Json>& only = json["only"].List();
    for (size_t i = 0; i < data.slots.size(); ++i) {
      const auto isThis = [&](const Json& one) { return one.TextHere() == data.slots[i].name; };
      // An empty "only" lets the drawing dress every slot.
      if (!only.empty() && std::ranges::none_of(only, isThis)) continue;
      std::vector<std::string> names;
      for (const Json& one : slots[i]["atts"].List()) names.push_back(one.Text());
      // A slot that lists no "atts" is tried with the attachment it starts with, if it has one.
      if (names.empty() && data.slots[i].attachment >= 0) names.push_back(data.AttachmentName(data.slots[i].attachment));
      for (const std::string& part : names) {
        std::string path = drawing + "#" + part;
        // A part that this drawing lacks is no error here; CheckPart later complains if no skin
        // has it.
        if (!Picture::Exists(path)) continue;
        auto attachment = std::make_shared<Attachment>(data.slots[i].shape);
        attachment->page = drawing;
        attachment->path = std::move(path);
        skin->Set(int(i), part, std::move(attachment));
      }
    }
    if (NameCheck::isOn && skin->Entries().empty()) Complain(json, "no slot shows a part of a drawing '" + drawing + "'");
  }
  for (const auto& [slotName, names] : json["slots"].Object()) {
    int slot = data.FindSlot(slotName);
    if (slot < 0) {
      Complain(names, "there is no slot '" + slotName + "' for the skin '" + name + "'");
      continue;
    }
    // These attachments get the slot's shape but no page or path. One of the same slot and name
    // that came from the drawing is replaced.
    for (const Json& one : names.List()) skin->Set(slot, one.TextHere(), std::make_shared<Attachment>(data.slots[slot].shape));
  }
  data.skins.push_back(std::move(skin));
}

// ---- Animations ----

void SkeletonReader::Include(const Json& json, const std::string& file) {
  // The first animation of a name wins. A file's own are entered before its includes, so they take
  // precedence over included ones.
  for (const auto& [name, animation] : json["anims"].Object()) written.try_emplace(name, Written{&animation, file});
  for (const Json& name : json["include"].List()) {
    // Each included name is followed once, which also ends circles of files that include each
    // other.
    if (!files.insert(name.Text()).second) continue;
    std::string path = folder + "/" + name.Text(), error;
    if (!Files::Exists(path)) {
      Complain(name, "there is no '" + name.Text() + "' beside it");
      continue;
    }
    auto other = std::make_unique<Json>(Json::Parse(Files::Read(path).value_or(""), &error));
    if (!error.empty()) LogError(Text(path, ": ", error));
    // `written` holds pointers into this tree. It lives behind a unique_ptr, so it stays in place
    // when the vector grows.
    included.push_back(std::move(other));
    Include(*included.back(), path);
  }
}

// Resolves an animation once and keeps the result, first resolving the one it starts from. The
// name must be in `written`. The returned reference stays good while further drafts are added, as
// a std::map doesn't move its elements.
const SkeletonReader::Draft& SkeletonReader::GetDraft(const std::string& name) {
  // This already enters an empty draft, which a circle would get back as if finished; the test of
  // `underWay` below stops that.
  auto [place, isNew] = drafts.try_emplace(name);
  if (!isNew) return place->second;
  const Written& source = written.at(name);
  std::string outer = std::exchange(where, source.file);
  const Json& json = *source.json;
  underWay.insert(name);

  Draft draft;
  bool mirrors = json.Has("mirror");
  // "mirror" takes precedence if "like" is there too. With an unknown or circular base the draft
  // starts blank and still gets its own keys.
  if (const std::string& base = json[mirrors ? "mirror" : "like"].TextHere(); !base.empty()) {
    if (!written.count(base)) Complain(json, "'" + name + "' starts from the unknown animation '" + base + "'");
    else if (underWay.count(base)) Complain(json, "'" + name + "' and '" + base + "' start from each other");
    else draft = mirrors ? Mirrored(GetDraft(base)) : GetDraft(base);
  }
  // Comes after the base is copied, so that the animation's own entries replace the inherited
  // ones.
  ReadDraft(json, draft);

  underWay.erase(name);
  where = std::move(outer);
  return drafts[name] = std::move(draft);
}

SkeletonReader::Draft SkeletonReader::Mirrored(const Draft& draft) {
  Draft other;
  other.length = draft.length;
  other.mix = draft.mix;
  other.track = draft.track;
  other.events = draft.events;
  for (const auto& [target, keys] : draft.bones) {
    auto& made = other.bones[{OtherSide(target.first), target.second}] = keys;
    // A "rot" of 30 on "arm_l" becomes -30 on "arm_r"; Finish applies the factor to either in the
    // same way.
    if (PROPERTIES[target.second].flipsInMirror)
      for (Animation::Key& key : made) key.value = -key.value;
  }
  for (const auto& [slot, keys] : draft.colors) other.colors[OtherSide(slot)] = keys;
  for (const auto& [slot, keys] : draft.slots)
    for (const auto& [time, name] : keys) other.slots[OtherSide(slot)].emplace_back(time, OtherSide(name));
  for (const auto& [time, moves] : draft.order) {
    auto& made = other.order.emplace_back(time, std::vector<std::pair<std::string, std::string>>()).second;
    for (const auto& [slot, over] : moves) made.emplace_back(OtherSide(slot), OtherSide(over));
  }
  return other;
}

void SkeletonReader::ReadEase(const std::string& ease, const Json& at, Animation::Key& key) {
  if (!KeyEase::Read(ease, key.ease)) Complain(at, "there is no easing '" + ease + "'");
}

std::vector<Animation::Key> SkeletonReader::ReadKeys(const Json& json, const std::string& usualEase) {
  // A bare number is a constant: 5 gives a single key at time 0 with the value 5.
  if (json.IsNumber()) return {{0, json.Float(), {}}};
  std::vector<Animation::Key> keys;
  for (const Json& one : json.List()) {
    Animation::Key key{one[0].Float(), one[1].Float(), {}};
    ReadEase(one[2].Text(usualEase), one, key);
    if (!keys.empty() && key.time < keys.back().time) Complain(one, "this key lies before the one that it follows");
    keys.push_back(key);
  }
  // The empty list still replaces inherited keys in ReadDraft, and Finish makes no timeline of it.
  if (keys.empty()) Complain(json, "a number or a list of keys was expected");
  return keys;
}

bool SkeletonReader::IsSlot(const std::string& name, const Json& at) {
  if (data.FindSlot(name) >= 0) return true;
  Complain(at, "there is no slot '" + name + "'");
  return false;
}

/// A skin may lack what a slot shows, but one of them has it.
void SkeletonReader::CheckPart(const std::string& slot, const std::string& part, const Json& at) {
  if (!NameCheck::isOn || part.empty()) return;
  const auto hasIt = [&](const std::shared_ptr<Skin>& skin) { return skin->Find(data.FindSlot(slot), part) != nullptr; };
  if (std::ranges::none_of(data.skins, hasIt)) Complain(at, Text("no skin has a '", part, "' for the slot '", slot, "'"));
}

void SkeletonReader::ReadDraft(const Json& json, Draft& draft) {
  if (json.Has("len")) draft.length = json["len"].Float();
  if (json.Has("mix")) draft.mix = json["mix"].Float();
  if (json.Has("track")) draft.track = int(json["track"].Int());
  // Serves bone keys that name no easing; colour keys don't use it.
  const std::string& usualEase = json["ease"].TextHere();

  for (const auto& [bone, properties] : json["bones"].Object()) {
    if (data.FindBone(bone) < 0) {
      Complain(properties, "there is no bone '" + bone + "'");
      continue;
    }
    for (const auto& [name, keys] : properties.Object()) {
      int property = FindProperty(name);
      if (property < 0) Complain(keys, "a bone has no '" + name + "'");
      else draft.bones[{bone, property}] = ReadKeys(keys, usualEase);
    }
  }
  for (const auto& [slot, keys] : json["slots"].Object()) {
    if (!IsSlot(slot, keys)) continue;
    // Emptied first, or the new keys would be added to the inherited ones.
    auto& made = draft.slots[slot] = {};
    for (const Json& key : keys.List()) {
      CheckPart(slot, key[1].TextHere(), key);
      made.emplace_back(key[0].Float(), key[1].Text());
    }
  }
  for (const auto& [slot, keys] : json["colors"].Object()) {
    if (!IsSlot(slot, keys)) continue;
    auto& made = draft.colors[slot] = {};
    for (const Json& one : keys.List()) {
      std::optional<Color> color = ParseColor(one[1].TextHere());
      if (!color) Complain(one, "'" + one[1].Text() + "' is no colour");
      // The key's value stays 0 until Finish splits the colour into its parts.
      Draft::ColorKey key{color.value_or(Color::WHITE), {one[0].Float(), 0, {}}};
      ReadEase(one[2].Text(), one, key.key);
      made.push_back(key);
    }
  }
  if (json.Has("order")) {
    // An empty "order" therefore removes the inherited one, while a missing "order" keeps it.
    // "events" work the same way.
    draft.order.clear();
    for (const Json& key : json["order"].List()) {
      auto& moves = draft.order.emplace_back(key[0].Float(), std::vector<std::pair<std::string, std::string>>()).second;
      for (const auto& [slot, over] : key[1].Object()) moves.emplace_back(slot, over.Text());
    }
  }
  if (json.Has("events")) {
    draft.events.clear();
    for (const Json& event : json["events"].List()) draft.events.push_back({event[0].Float(), event[1].Text(), event[2].Text()});
  }
}

/// Each named slot comes to lie directly over the other one; those that go with a slot stay over it.
std::vector<uint16_t> SkeletonReader::Reordered(const std::vector<std::pair<std::string, std::string>>& moves, const Json& at) {
  // Without moves the list is empty rather than 0, 1, 2 and so on.
  if (moves.empty()) return {};
  std::vector<uint16_t> order(data.slots.size());
  std::iota(order.begin(), order.end(), 0);
  // Follows "with" from slot to slot and counts a slot as belonging to itself. The limit on steps
  // ends the walk if the slots go in a circle.
  auto belongs = [&](int slot, int to) {
    for (size_t steps = 0; slot >= 0 && steps <= data.slots.size(); ++steps, slot = data.slots[slot].with)
      if (slot == to) return true;
    return false;
  };
  for (const auto& [name, overName] : moves) {
    int slot = data.FindSlot(name), over = data.FindSlot(overName);
    // A slot can't go over itself or its own followers, as the target would be lifted out along
    // with it.
    if (slot < 0 || over < 0 || belongs(over, slot)) {
      Complain(at, "'" + name + "' can't be drawn over '" + overName + "'");
      continue;
    }
    // Lifts the slot out with its followers, both groups keeping their order. With slot 3 going
    // with slot 1, moving 1 over 4 turns 0 1 2 3 4 into 0 2 4 and 1 3, then into 0 2 4 1 3.
    auto rest = std::stable_partition(order.begin(), order.end(), [&](int at) { return !belongs(at, slot); });
    std::vector<uint16_t> moved(rest, order.end());
    order.erase(rest, order.end());
    // Searched from the top, so that the moved slots land above the target's followers too;
    // `base()` points just past the slot found.
    auto top = std::find_if(order.rbegin(), order.rend(), [&](int at) { return belongs(at, over); });
    order.insert(top.base(), moved.begin(), moved.end());
  }
  return order;
}

void SkeletonReader::Finish(const std::string& name, const Draft& draft) {
  std::string outer = std::exchange(where, written.at(name).file);
  const Json& json = *written.at(name).json;               // a mirror image may name what isn't there
  Animation& made = data.animations.emplace_back();
  made.name = name;
  made.duration = std::max(draft.length, 0.0f);
  // Negative means that neither the animation nor its base gave a mix, so the file's own is used.
  made.mix = draft.mix < 0 ? usualMix : draft.mix;
  made.track = std::max(draft.track, 0);
  made.events = draft.events;
  std::stable_sort(made.events.begin(), made.events.end(), [](const auto& a, const auto& b) { return a.time < b.time; });

  auto add = [&](size_t channel, const std::vector<Animation::Key>& keys, float factor) {
    // The timeline notes where its keys start and how many there are, so it must be added before
    // them: with 10 keys stored, 3 more give start 10 and count 3.
    made.timelines.push_back({uint16_t(channel), uint32_t(made.keys.size()), uint32_t(keys.size())});
    for (Animation::Key key : keys) {
      key.value *= factor;
      made.keys.push_back(key);
    }
  };
  for (const auto& [target, keys] : draft.bones) {
    int bone = data.FindBone(target.first);
    if (bone < 0) {
      Complain(json, "animation '" + name + "' moves the unknown bone '" + target.first + "'");
      continue;
    }
    if (keys.empty()) continue;
    const Property& property = PROPERTIES[target.second];
    add(bone * Skeleton::BONE_CHANNELS + target.second, keys, property.factor);
    // Keeps the farthest shift over all animations, in units: a key of -250 counts as 2.5. `add`
    // scaled copies, so these keys are still in the file's pixels.
    if (property.name == "x" || property.name == "y")
      for (const Animation::Key& key : keys) data.reach = std::max(data.reach, std::abs(key.value) * PIXEL);
  }
  for (const auto& [slotName, keys] : draft.colors) {
    int slot = data.FindSlot(slotName);
    if (slot < 0) {
      Complain(json, "animation '" + name + "' colours the unknown slot '" + slotName + "'");
      continue;
    }
    // A colour becomes one timeline per part with the same times and easings. Reading the parts
    // from `r` onwards needs them to lie side by side in Color.
    for (int part = 0; part < Skeleton::SLOT_CHANNELS && !keys.empty(); ++part) {
      std::vector<Animation::Key> one;
      for (const Draft::ColorKey& key : keys) {
        one.push_back(key.key);
        one.back().value = (&key.color.r)[part];
      }
      // Slot channels follow those of all bones, which is where Skeleton::Draw reads them.
      add(data.bones.size() * Skeleton::BONE_CHANNELS + slot * Skeleton::SLOT_CHANNELS + part, one, 1);
    }
  }
  for (const auto& [slotName, keys] : draft.slots) {
    int slot = data.FindSlot(slotName);
    if (slot < 0) {
      Complain(json, "animation '" + name + "' changes the unknown slot '" + slotName + "'");
      continue;
    }
    for (const auto& [time, attachment] : keys)
      made.attachments.push_back({time, uint16_t(slot), attachment.empty() ? -1 : data.AttachmentNumber(attachment)});
  }
  for (const auto& [time, moves] : draft.order) made.orders.push_back({time, Reordered(moves, json)});
  where = std::move(outer);
}
