#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>
#include "engine/data/json.h"
#include "engine/skeleton/skeleton_data.h"

/// Turns the text of a skeleton into what plays fast: flat keys, numbers for names, units with y up.
class SkeletonReader {
 public:
  /// `where` names the file in messages, `folder` is where included files lie.
  SkeletonReader(SkeletonData& into, std::string where, std::string folder)
      : data(into), where(std::move(where)), folder(std::move(folder)) {}

  /// False when there is no usable skeleton. Smaller slips are logged and left out.
  bool Read(const Json& json);

 private:
  /// An animation by names, as it is written; others may start from it.
  struct Draft {
    float length = -1, mix = -1;
    int track = -1;
    std::map<std::pair<std::string, int>, std::vector<Animation::Key>> bones;       // by bone and property, as in the file
    struct ColorKey {
      Color color;
      Animation::Key key;
    };
    std::map<std::string, std::vector<ColorKey>> colors;
    std::map<std::string, std::vector<std::pair<float, std::string>>> slots;        // an empty name: nothing
    std::vector<std::pair<float, std::vector<std::pair<std::string, std::string>>>> order;
    std::vector<AnimationEvent> events;
  };

  void ReadBones(const Json& json);
  void ReadSlots(const Json& json);
  void ReadShapes(const Json& json);
  void ReadSkin(const std::string& name, const Json& json, const JsonList& slots);
  void Include(const Json& json, const std::string& file);
  const Draft& GetDraft(const std::string& name);
  void ReadDraft(const Json& json, Draft& draft);
  bool IsSlot(const std::string& name, const Json& at);
  void CheckPart(const std::string& slot, const std::string& part, const Json& at);
  static Draft Mirrored(const Draft& draft);
  std::vector<Animation::Key> ReadKeys(const Json& json, const std::string& usualEase);
  void ReadEase(const std::string& ease, const Json& at, Animation::Key& key);
  void Finish(const std::string& name, const Draft& draft);
  std::vector<uint16_t> Reordered(const std::vector<std::pair<std::string, std::string>>& moves, const Json& at);
  void Complain(const Json& at, const std::string& what);

  SkeletonData& data;
  std::string where, folder;
  std::vector<Vec2> rests;                           // of the bones, in the drawing
  struct Written {
    const Json* json;
    std::string file;
  };
  std::map<std::string, Written> written;
  std::vector<std::unique_ptr<Json>> included;       // keeps what `written` points to
  std::set<std::string> files;
  std::map<std::string, Draft> drafts;
  std::set<std::string> underWay;                    // to find circles of "like" and "mirror"
  float usualMix = 0;
};
