/*
 * Gives the skeleton tests a small skeleton written as JSON, pictures without a file, and a
 * painter that records instead of drawing. ARM goes through the real reader, so a change to its
 * numbers, names or slot order changes what the tests expect. Distances in it are a hundred times
 * those of the bones, and pictures are measured on the same scale.
 */
#pragma once
#include <gtest/gtest.h>
#include "engine/render/painter.h"
#include "engine/skeleton/skeleton.h"

/// An arm of two bones and a hat. The drawing's y goes down, the skeleton's up.
inline constexpr const char* ARM = R"({
 "mix": 0.5,
 "bones": [{"name": "root", "x": 100, "y": 200}, {"name": "arm_l", "parent": "root", "x": 100, "y": 100}, {"name": "arm_r", "parent": "root", "x": 200, "y": 200}],
 "slots": [{"name": "back", "bone": "root", "att": "back", "atts": ["back"]}, {"name": "arm_l", "bone": "arm_l", "atts": ["arm_l", "fist_l"]},
           {"name": "sleeve_l", "bone": "arm_l", "with": "arm_l"}, {"name": "arm_r", "bone": "arm_r"}, {"name": "hat", "bone": "arm_l", "att": null},
           {"name": "ring", "bone": "arm_l", "as": "arm_l"}],
 "skins": {"Cat": {"drawing": "cat"}, "Dog": {"drawing": "dog"}, "Hat": {"slots": {"hat": ["hat"], "back": ["back"]}}},
 "anims": {
  "move": {"len": 1, "mix": 0, "bones": {"root": {"x": [[0, 0], [1, 100]]}}, "events": [[0, "start"], [0.5, "half", "text"]]},
  "rise": {"len": 1, "mix": 0, "bones": {"root": {"x": 300}, "arm_l": {"y": -100, "rot": [[0, 0], [1, 90, "step"]]}}},
  "turned": {"len": 2, "track": 1, "bones": {"root": {"rot": 170}}},
  "turnedBack": {"len": 2, "bones": {"root": {"rot": -170}}},
  "left": {"len": 1, "mix": 0, "bones": {"arm_l": {"rot": 30, "x": 10, "sy": 2}}, "slots": {"arm_l": [[0.6, "fist_l"]]}, "order": [[0, {"arm_l": "arm_r"}], [0.5, {}]]},
  "right": {"mirror": "left", "bones": {"arm_r": {"x": 50}}},
  "slowLeft": {"like": "left", "len": 3, "bones": {"arm_l": {"rot": 60}}}
 }})";

// Parses the text anew on each call, so two skeletons made here have separately read data. Tests
// that change or count something in the data keep one asset and share it.
inline SkeletonAsset MakeSkeleton(const char* text = ARM) {
  return SkeletonAsset(SkeletonData::Read(Json::Parse(text), "", "arm"), "arm");
}

// Nothing is trimmed off, so the corners drawn lie at the full width and height.
inline std::shared_ptr<Picture> MakePicture(float width, float height) {
  auto picture = std::make_shared<Picture>();
  picture->size = {width, height};
  picture->trim = {0, 0, width, height};
  picture->uv = {0, 0, 1, 1};
  return picture;
}

/// Keeps what is drawn.
class Recorder : public Painter {
 public:
  // Indices are checked against the vertices of the same call, while the vertices of all calls are
  // joined in drawing order. Use a new Recorder for each drawing that is to be counted.
  void Mesh(const Texture*, std::span<const Vertex> drawn, std::span<const uint16_t> indices) override {
    for (uint16_t index : indices) EXPECT_LT(index, drawn.size());
    vertices.insert(vertices.end(), drawn.begin(), drawn.end());
  }
  void PushClip(const Rect&, const Mat34&) override {}
  void PushMask(const Picture&, const Mat34&, bool) override {}
  void Pop() override {}
  Rect View() const override { return {-100, -100, 200, 200}; }
  float PixelsPerUnit() const override { return 100; }

  std::vector<Vertex> vertices;
};
