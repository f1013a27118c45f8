/*
 * Loads authored skeletons from JSON, finds their parts by name, and counts how often each drawing
 * of a skin is in use. When a file can't be used, a small skeleton built in code takes its place,
 * so that callers still get one to work with. The data is shared as const, yet attachment numbers,
 * page counts and the pictures held by attachments change behind it, for everyone who shares it.
 */
#include "engine/skeleton/skeleton_data.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/describe.h"
#include "engine/data/files.h"
#include "engine/render/picture.h"
#include "engine/skeleton/skeleton_reader.h"

static std::string FileOf(const std::string& path) { return Files::ContentPath("skeletons/" + path + ".json"); }

bool SkeletonData::Exists(const std::string& path) { return Files::Exists(FileOf(path)); }

std::shared_ptr<const SkeletonData> SkeletonData::LoadAsset(const std::string& path) {
  std::string file = FileOf(path), error;
  if (std::optional<std::string> text = Files::Read(file)) {
    Json json = Json::Parse(*text, &error);
    // After a parse error the JSON isn't read at all. When reading itself fails, `error` is still
    // empty and nothing more is logged here.
    if (error.empty())
      if (auto data = Read(json, file.substr(0, file.rfind('/')), path)) return data;
    if (!error.empty()) LogError(Text(file, ": ", error));
  }
  return StandIn(path);
}

std::shared_ptr<const SkeletonData> SkeletonData::StandIn(const std::string& name) {
  auto data = std::make_shared<SkeletonData>();
  data->name = name;
  data->bones.push_back({"root"});
  auto shape = std::make_shared<SlotShape>();
  // The attachment's constructor takes its centre from the first bone, so the shape needs one
  // before that.
  shape->bones.emplace_back();
  auto attachment = std::make_shared<Attachment>(shape);
  attachment->SetPicture(Picture::Missing());
  attachment->scale = 8;                   // about as large as a creature, and on the ground
  attachment->center = {0, -256};
  data->slots.push_back({"missing", 0, data->AttachmentNumber("missing")});
  // Skeletons look up their fallback skin by the name "default", so this shows whatever other skin
  // they are given, unless that has its own "missing".
  data->skins.push_back(std::make_shared<Skin>("default"));
  data->skins.back()->Set(0, "missing", attachment);
  return data;
}

std::shared_ptr<const SkeletonData> SkeletonData::Read(const Json& json, const std::string& folder, const std::string& name) {
  auto data = std::make_shared<SkeletonData>();
  data->name = name;
  // Only the last part of the name goes into the file's path: "creatures/Cat" becomes "Cat.json"
  // in the folder. Without a slash, `rfind` gives npos, and adding 1 wraps to 0, which takes the
  // whole name.
  return SkeletonReader(*data, Text(folder, "/", name.substr(name.rfind('/') + 1), ".json"), folder).Read(json) ? data : nullptr;
}

template <class T>
static int FindByName(const std::vector<T>& among, std::string_view name) {
  // Of several with the same name, the first wins.
  for (size_t i = 0; i < among.size(); ++i)
    if (among[i].name == name) return int(i);
  return -1;
}

int SkeletonData::FindBone(std::string_view bone) const { return FindByName(bones, bone); }
int SkeletonData::FindSlot(std::string_view slot) const { return FindByName(slots, slot); }

const Animation* SkeletonData::FindAnimation(std::string_view wanted) const {
  // Needs the animations sorted by name. The search stops at the first name that is not less, so
  // the match must still be tested: among "run" and "walk", "sit" lands on "walk" and gives null.
  auto found = std::lower_bound(animations.begin(), animations.end(), wanted,
                                [](const Animation& animation, std::string_view name) { return animation.name < name; });
  return found != animations.end() && found->name == wanted ? &*found : nullptr;
}

std::shared_ptr<Skin> SkeletonData::FindSkin(std::string_view wanted) const {
  for (const std::shared_ptr<Skin>& skin : skins)
    if (skin->Name() == wanted) return skin;
  return nullptr;
}

int SkeletonData::AttachmentNumber(std::string_view wanted) const {
  auto found = std::find(attachmentNames.begin(), attachmentNames.end(), wanted);
  // A number is a place in the row, so names may only be added at the end and never removed.
  // Inserting into a deque invalidates its iterators, so `found` is taken anew; references to the
  // names stay good.
  if (found == attachmentNames.end()) found = attachmentNames.insert(found, std::string(wanted));
  return int(found - attachmentNames.begin());
}

// ---- Pictures of single skins ----

bool SkeletonData::LoadSkin(const Skin* skin) const {
  std::set<std::string> pages;
  if (!skin || !skin->TryGetAtlasNames(pages)) return false;
  return std::ranges::all_of(pages, [this](const std::string& page) { return LoadPage(page); });
}

void SkeletonData::UnloadSkin(const Skin* skin) const { UnloadSkinExcept(skin, nullptr); }

void SkeletonData::UnloadSkinExcept(const Skin* skin, const Skin* kept) const {
  std::set<std::string> pages, keptPages;
  if (!skin || !skin->TryGetAtlasNames(pages)) return;
  // Without a kept skin the set stays empty, and every page of the first is released.
  if (kept) kept->TryGetAtlasNames(keptPages);
  for (const std::string& page : pages)
    if (!keptPages.count(page)) UnloadPage(page);
}

bool SkeletonData::LoadPage(const std::string& page) const {
  // Counted before the search, so a page without any picture counts as well until it is unloaded.
  ++loadedPages[page];
  bool found = false;
  for (const std::shared_ptr<Skin>& skin : skins)
    for (const Skin::Entry& entry : skin->Entries())
      if (entry.attachment->page == page && Picture::Exists(entry.attachment->path)) {
        // Called for its effect: the attachment stores the picture it loads, and so holds on to
        // it.
        entry.attachment->GetPicture();
        found = true;
      }
  if (!found) LogError(Text("Missing material: ", name, "_", page.substr(page.rfind('/') + 1), " at path ", page.substr(0, page.rfind('/')), "."));
  return found;
}

void SkeletonData::UnloadPage(const std::string& page) const {
  auto count = loadedPages.find(page);
  // With a count of 2, the first unload only lowers it to 1 and the second drops the pictures. A
  // page that was never counted goes straight on to the drop, which also releases pictures that
  // loaded themselves when drawn.
  if (count != loadedPages.end()) {
    if (--count->second > 0) return;
    loadedPages.erase(count);
  }
  // Skins made at run time share these attachments with the ones from which they were copied.
  for (const std::shared_ptr<Skin>& skin : skins)
    for (const Skin::Entry& entry : skin->Entries())
      if (entry.attachment->page == page) entry.attachment->SetPicture(nullptr);
}

// ---- References ----

Json JsonForm<AnimationReference>::Write(const AnimationReference& value) {
  return value.skeleton ? value.skeleton.Path() + ":" + value.name : value.name;
}

bool JsonForm<AnimationReference>::Read(const Json& json, AnimationReference& value, JsonReader& reader) {
  if (!json.IsText()) return reader.Expected(json, "'skeleton:animation'");
  const std::string& text = json.TextHere();
  // Splits at the first colon: "creatures/Cat:walk" gives the skeleton "creatures/Cat" and the
  // name "walk". Without a colon the skeleton stays empty and the name can't be checked here.
  size_t colon = text.find(':');
  value.name = colon == text.npos ? text : text.substr(colon + 1);
  value.skeleton = colon == text.npos ? nullptr : SkeletonAsset(text.substr(0, colon));
  if (value.skeleton && !value.skeleton->Animations().empty() && !value.Find())
    return reader.Fail(json, "skeleton '" + value.skeleton.Path() + "' has no animation '" + value.name + "'");
  return true;
}
