/*
 * Tests reading a skeleton from JSON, dressing it in skins, counting the texture pages that skins
 * need, and the components that show a skeleton in a scene. The plain tests pose a Skeleton
 * through an AnimationState or set its slots by hand, then look at the bones or at the vertices a
 * Recorder received. The page tests first write a small atlas index into a temporary folder. The
 * scene tests let Stage run the frames, so updating, posing and following happen in the order the
 * engine gives them.
 */
#include "engine/skeleton/skeleton.h"
#include "engine/data/files.h"
#include "engine/render/atlas_file.h"
#include "engine/render/textures.h"
#include "engine/scene/stage.h"
#include "engine/skeleton/bone_follower.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/engine_skeleton/skeleton_fixture.h"
#include "tests/unit/quiet_log.h"

TEST(SkeletonData, ReadsPosesWithTheYAxisUp) {
  AnimationState state(MakeSkeleton());
  Skeleton skeleton(MakeSkeleton());
  // Clearing first leaves nothing to fade from, and setting the track time stands in for Update,
  // so the pose is exactly that of the given time.
  auto pose = [&](const char* name, float time) {
    state.ClearAll();
    state.Set(0, name, false).SetTrackTime(time);
    state.Apply(skeleton);
  };
  // These are references, read again after every pose below, so they show whatever was applied
  // last.
  const Skeleton::BonePose &left = skeleton.Bone(1), &right = skeleton.Bone(2);
  EXPECT_EQ(left.origin, Vec2(0, 1));
  EXPECT_EQ(right.origin, Vec2(1, 0));

  pose("left", 0);
  // The file turns by 30 and moves x by 10; with the y axis turned over that is -30 degrees, and
  // 10 / 100 = 0.1.
  EXPECT_NEAR(left.Angle(), -30, 0.01f);
  EXPECT_NEAR(left.origin.x, 0.1f, 1e-4f);
  EXPECT_NEAR(left.y.Length(), 2, 1e-4f);
  EXPECT_EQ(skeleton.GetAttachment("arm_l"), "arm_l");
  pose("left", 0.6f);
  EXPECT_EQ(skeleton.GetAttachment("arm_l"), "fist_l");

  pose("right", 0.6f);
  // Mirroring swaps the _l and _r names and the sense of the turn. Its own x of 50 gives 1 + 0.5 =
  // 1.5, where the mirrored 10 would have given 0.9.
  EXPECT_NEAR(right.Angle(), 30, 0.01f);
  EXPECT_NEAR(right.origin.x, 1.5f, 1e-4f) << "its own timeline takes the mirrored one's place";
  EXPECT_NEAR(left.Angle(), 0, 0.01f);
  EXPECT_EQ(skeleton.GetAttachment("arm_r"), "fist_r");

  pose("slowLeft", 0);
  // Only the turn and the length are its own; the x of 0.1 and the mix of 0 come from "left".
  // "turnedBack" names no mix and gets the 0.5 of the whole file.
  EXPECT_NEAR(left.Angle(), -60, 0.01f);
  EXPECT_NEAR(left.origin.x, 0.1f, 1e-4f);
  EXPECT_EQ(skeleton.Data().FindAnimation("slowLeft")->duration, 3);
  EXPECT_EQ(skeleton.Data().FindAnimation("slowLeft")->mix, 0);
  EXPECT_EQ(skeleton.Data().FindAnimation("turnedBack")->mix, 0.5f);
}

TEST(SkeletonData, DamagedFilesDoNoHarm) {
  QuietLog quiet;
  for (const char* text : {"{}", R"({"bones": 3})", R"({"bones": []})"}) EXPECT_FALSE(SkeletonData::Read(Json::Parse(text), "", "x"));
  // With at least one bone a file is read, in spite of an unknown parent, a slot that goes along
  // with itself, or two animations built from each other. The test is that playing each animation
  // for a frame neither hangs nor crashes.
  for (const char* text : {R"({"bones": [{"name": "a", "parent": "b"}], "slots": [{"name": "s", "bone": "c", "with": "s"}]})",
                           R"({"bones": [{}], "slots": [{}], "meshes": {"x": {}, "": {"bones": ["a"], "grid": [0, -5]}}, "skins": {"s": {"slots": {"t": ["u"]}}}})",
                           R"({"bones": [{"name": "a"}], "anims": {"x": {"like": "y"}, "y": {"mirror": "x"}, "z": {"like": "no", "bones": {"a": {"x": [], "up": 3}, "b": {"x": 1}},
                               "colors": {"q": []}, "order": [[0, {"a": "b"}]], "slots": {"a": [[0, "b"]]}, "events": [[]]}}})"}) {
    std::shared_ptr<const SkeletonData> data = SkeletonData::Read(Json::Parse(text), "", "x");
    ASSERT_TRUE(data);
    Skeleton skeleton{SkeletonAsset(data)};
    AnimationState state{SkeletonAsset(data)};
    for (const Animation& animation : data->Animations()) {
      state.Set(0, animation.name, true);
      state.Update(0.1f);
      state.Apply(skeleton);
    }
  }
  AnimatedSkeleton* none = nullptr;
  EXPECT_FALSE(SkeletonRef(none));
}

TEST(Skin, IsShownAsItIsNow) {
  SkeletonAsset data = MakeSkeleton();
  Skeleton skeleton(data);
  // A copy, because the template in the data must stay unchanged, which is checked near the end.
  std::shared_ptr<Skin> look = data->FindSkin("Hat")->Copy("look");
  skeleton.SetSkin(look);
  auto drawn = [&] {
    Recorder recorder;
    skeleton.Draw(recorder, Mat34(), Color::WHITE);
    return recorder.vertices;
  };
  EXPECT_TRUE(drawn().empty()) << "a template has no pictures";

  // A cloth takes the template's place on the bone, and its own size.
  const int hat = data->FindSlot("hat");
  auto material = std::make_shared<Material>();
  material->mainPicture = MakePicture(50, 20);
  look->Set(hat, "hat", look->Find(hat, "hat")->CloneWith(material));
  EXPECT_TRUE(drawn().empty()) << "the slot shows nothing yet";
  // The slot is empty in the setup pose, so having an entry in the skin is not enough: the slot
  // must also be told to show it.
  skeleton.SetAttachment("hat", "hat");
  std::vector<Vertex> corners = drawn();
  ASSERT_EQ(corners.size(), 4u);
  // The bone is at (0, 1) and 50 x 20 becomes 0.5 x 0.2, centred on it. Corner 0 is the upper left
  // one, corner 3 the lower right one.
  EXPECT_NEAR(corners[0].position.x, -0.25f, 1e-4f);
  EXPECT_NEAR(corners[0].position.y, 1.1f, 1e-4f);
  EXPECT_NEAR(corners[3].position.x, 0.25f, 1e-4f);
  EXPECT_NEAR(corners[3].position.y, 0.9f, 1e-4f);

  // The attachment asks the material at each drawing, so a changed picture shows without setting
  // the skin again.
  material->mainPicture = nullptr;
  EXPECT_TRUE(drawn().empty());
  material->mainPicture = MakePicture(100, 20);
  EXPECT_NEAR(drawn()[0].position.x, -0.5f, 1e-4f);

  Skin other("other");
  other.Set(data->FindSlot("back"), "back", look->Find(hat, "hat")->CloneWith(std::shared_ptr<const Picture>(MakePicture(10, 10))));
  // An entry is known by its slot and name together. "back" was there already, without a picture,
  // so the count stays at 2 while a second quad of 4 vertices appears.
  look->Add(other);
  EXPECT_EQ(drawn().size(), 8u);
  EXPECT_EQ(look->Entries().size(), 2u) << "it replaced the template's";
  EXPECT_TRUE(look->Remove(hat, "hat"));
  EXPECT_FALSE(look->Remove(hat, "hat"));
  EXPECT_EQ(drawn().size(), 4u);
  EXPECT_FALSE(data->FindSkin("Hat")->Find(hat, "hat")->GetPicture()) << "the template stays as it was";

  skeleton.SetSlotsToSetup();
  EXPECT_EQ(skeleton.GetAttachment("hat"), "");
  EXPECT_EQ(skeleton.GetAttachment("back"), "back");
}

TEST(Skin, ASlotCanFitWhatAnotherShows) {
  SkeletonAsset data = MakeSkeleton();
  Skeleton skeleton(data);
  auto look = std::make_shared<Skin>("look");
  const int ring = data->FindSlot("ring");
  // The ring has an entry for "fist_l" alone and is never set itself. It takes the name that the
  // slot arm_l shows, so it is drawn for the fist and for nothing else.
  look->Set(ring, "fist_l", std::make_shared<Attachment>(data->Slots()[ring].shape));
  look->Entries()[0].attachment->SetPicture(MakePicture(10, 10));
  skeleton.SetSkin(look);
  for (const char* hand : {"arm_l", "fist_l", ""}) {
    skeleton.SetAttachment("arm_l", hand);
    Recorder recorder;
    skeleton.Draw(recorder, Mat34(), Color::WHITE);
    EXPECT_EQ(recorder.vertices.empty(), std::string_view(hand) != "fist_l") << hand;
  }
}

TEST(Skin, ChangesOfOrderTakeSleevesAlong) {
  SkeletonAsset data = MakeSkeleton();
  Skeleton skeleton(data);
  auto look = std::make_shared<Skin>("look");
  float width = 0;
  for (const char* name : {"arm_l", "sleeve_l", "arm_r"}) {
    int slot = data->FindSlot(name);
    auto attachment = std::make_shared<Attachment>(data->Slots()[slot].shape);
    // Widths of 100, 200 and 300 become 1, 2 and 3 units, so each picture can be told by its width
    // in the recorded order.
    attachment->SetPicture(MakePicture(width += 100, 10));
    look->Set(slot, name, attachment);
  }
  skeleton.SetSkin(look);
  AnimationState state(data);
  // Times stay below 0.6, where "left" changes the hand to "fist_l", for which this look has no
  // picture.
  auto order = [&](float time) {
    state.Set(0, "left", false).SetTrackTime(time);
    state.Apply(skeleton);
    Recorder recorder;
    skeleton.Draw(recorder, Mat34(), Color::WHITE);
    std::string widths;
    // Four vertices make one picture, and the first two span its upper edge. Measuring the
    // distance keeps the width right though the arm is turned.
    for (size_t i = 0; i + 3 < recorder.vertices.size(); i += 4)
      widths += std::to_string(int(std::round(Distance(recorder.vertices[i].position, recorder.vertices[i + 1].position))));
    return widths;
  };
  // The first key puts arm_l after arm_r, and the sleeve, which goes with arm_l, moves too. The
  // empty key at 0.5 brings back the order of the file.
  EXPECT_EQ(order(0.1f), "312");
  EXPECT_EQ(order(0.5f), "123");
}

class SkinPages : public testing::Test {
 protected:
  void SetUp() override {
    AtlasTable table;
    table.pages.push_back({"animals", 64, 64, 0, 0});
    for (const char* path : {"cat#arm_l", "cat#back", "cat#fist_l", "dog#back"}) {
      AtlasPicture picture;
      picture.path = path;
      picture.uv[2] = picture.uv[3] = 64;
      table.pictures.push_back(picture);
    }
    Files::Write(folder.path + "/index", table.Encode());
    Textures::SetFolder(folder.path);
    // Made last, since the skins take their entries from the pictures named in the index.
    data = MakeSkeleton();
  }
  void TearDown() override {
    // The folder is a static setting and would otherwise stay in force for the tests that follow.
    Textures::SetFolder("");
  }
  TemporaryFolder folder;
  SkeletonAsset data;
};

TEST_F(SkinPages, AreCountedAndComeBackWhenNeeded) {
  Skin *cat = data->FindSkin("Cat").get(), *dog = data->FindSkin("Dog").get(), *hat = data->FindSkin("Hat").get();
  EXPECT_EQ(cat->Entries().size(), 3u) << "what the drawing has, of what the slots can show";
  std::shared_ptr<Skin> both = cat->Copy("both");
  both->Set(4, "hat", dog->Entries()[0].attachment);

  using Pages = std::map<std::string, int>;
  EXPECT_TRUE(data->LoadSkin(cat));
  EXPECT_TRUE(data->LoadSkin(both.get()));
  // A skin counts once for each page it needs, however many entries lie on it: "cat" is held by
  // both skins, "dog" by the second.
  EXPECT_EQ(data->LoadedPages(), (Pages{{"cat", 2}, {"dog", 1}}));
  // Gives up the pages of the first skin that the second does not use, so "dog" goes and "cat"
  // keeps its count of 2.
  data->UnloadSkinExcept(both.get(), cat);
  EXPECT_EQ(data->LoadedPages(), (Pages{{"cat", 2}}));
  data->UnloadSkin(cat);
  data->UnloadSkin(cat);
  // One more than was loaded: the count stops at zero and the page leaves the list.
  data->UnloadSkin(cat);
  EXPECT_EQ(data->LoadedPages(), Pages());
  EXPECT_FALSE(data->LoadSkin(hat)) << "it names no page";
  EXPECT_FALSE(data->LoadSkin(nullptr));

  QuietLog quiet;
  Skin lost("lost");
  lost.Set(0, "back", std::make_shared<Attachment>(nullptr));
  lost.Entries()[0].attachment->page = "nowhere";
  for (int times : {1, 2}) {
    EXPECT_FALSE(data->LoadSkin(&lost)) << "not even the second time";
    // A failed load is counted as well, so it needs its own unload; hence the two below.
    EXPECT_EQ(data->LoadedPages().at("nowhere"), times);
  }
  data->UnloadSkin(&lost);
  data->UnloadSkin(&lost);
  EXPECT_TRUE(cat->Entries()[0].attachment->GetPicture()) << "a wrong count costs memory, and shows no hole";
}

TEST(SkeletonData, MissingOnesAreSeen) {
  QuietLog quiet;
  int lines = 0;
  int listener = AddLogListener([&](const LogEntry&) { ++lines; });
  SkeletonAsset missing("nowhere");
  AnimationState state(missing);
  state.Set(0, "walk", true);
  Skeleton skeleton(missing);
  state.Apply(skeleton);
  Recorder recorder;
  skeleton.Draw(recorder, {}, {});
  EXPECT_FALSE(recorder.vertices.empty());
  // The state and the skeleton both use the missing asset, yet it is reported once. Something is
  // still drawn in its place.
  EXPECT_EQ(lines, 1);
  // The listener refers to a local variable and must be gone before the test returns.
  RemoveLogListener(listener);
}

class SkeletonRendererTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { RegisterSkeletons(); }
  void SetUp() override {
    renderer = SceneObject::Create("Creature")->Add<SkeletonRenderer>();
    renderer->skeleton = MakeSkeleton();
    renderer->animation = "move";
    renderer->SetPosition({10, 0, 0});
  }
  // The renderer belongs to its scene object, so the pointer is not to be used after this.
  void TearDown() override { Stage::Reset(); }
  SkeletonRenderer* renderer = nullptr;
};

TEST_F(SkeletonRendererTest, FreezesWhileItIsOffAndGoesOnLater) {
  Stage::RunFrame(0.25);
  TrackEntry entry = renderer->Animations().Current(0);
  EXPECT_NEAR(entry.TrackTime(), 0.25f, 1e-4f);
  renderer->SetEnabled(false);
  Stage::RunFrame(0.25);
  EXPECT_NEAR(renderer->Pose().Bone(0).origin.x, 0.25f, 1e-4f);
  renderer->SetEnabled(true);
  renderer->timeScale = 2;
  Stage::RunFrame(0.25);
  // 0.25 from before the pause, nothing while off, then 0.25 at double speed: 0.75. The entry is
  // the same one, so the animation was not started afresh.
  EXPECT_NEAR(entry.TrackTime(), 0.75f, 1e-4f);
  EXPECT_TRUE(entry.IsCurrent());
}

TEST_F(SkeletonRendererTest, ObjectsFollowBonesAndBonesFollowObjects) {
  BoneFollower* hat = SceneObject::Create("Hat", renderer->Object())->Add<BoneFollower>();
  hat->bone = "arm_l";
  BonePuller* eyes = SceneObject::Create("Eyes")->Add<BonePuller>();
  eyes->skeleton = renderer;
  eyes->bone = "arm_r";
  eyes->overrideAlpha = 0.5f;
  eyes->SetPosition({12, 0, 0});
  renderer->Animations().Set(0, "left", false);
  Stage::RunFrame(0.1);
  EXPECT_NEAR(Distance(hat->Position(), {10.1f, 1, 0}), 0, 1e-4f);
  EXPECT_NEAR(DeltaAngle(hat->Object()->Angle(), -30), 0, 0.01f);
  // The eyes are 2 units from the skeleton's origin and the bone rests at 1, so an alpha of 0.5
  // puts it halfway.
  EXPECT_NEAR(renderer->Pose().Bone(2).origin.x, 1.5f, 1e-4f);

  renderer->flipX = true;
  eyes->SetEnabled(false);
  Stage::RunFrame(0.1);
  // Flipped, the 0.1 counts to the other side of x = 10, and the turn changes its sign.
  EXPECT_NEAR(hat->Position().x, 9.9f, 1e-4f);
  EXPECT_NEAR(DeltaAngle(hat->Object()->Angle(), 30), 0, 0.01f);
  EXPECT_NEAR(renderer->Pose().Bone(2).origin.x, 1, 1e-4f);

  hat->Object()->SetActive(false);
  hat->SetPosition({});
  // No frame is run after this: becoming active must already put the follower on its bone.
  hat->Object()->SetActive(true);
  EXPECT_NEAR(hat->Position().x, 9.9f, 1e-4f) << "before it is drawn";
}
