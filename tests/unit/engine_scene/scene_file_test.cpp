/*
 * Writes scenes and templates as JSON into a temporary folder, loads them, and checks the objects,
 * the references between them and the complaints in the log. The fixture points Files at the
 * folder, registers the component classes by name and gathers every log entry that isn't mere
 * information, so a test can ask for silence or count lines. Loading and unloading are requests
 * that a following frame carries out, which is why the fixture's Load runs one. The last test does
 * the same for messages by name, which wait for TaskQueue::DeliverResults.
 */
#include <gtest/gtest.h>
#include <algorithm>
#include <thread>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/task_queue.h"
#include "engine/scene/authored.h"
#include "engine/scene/messages.h"
#include "engine/scene/scene.h"
#include "engine/scene/stage.h"
#include "tests/unit/engine_data/temporary_folder.h"

// Describes the names of its values too, so that a file can say "Wild".
BOOST_DEFINE_ENUM_CLASS(Mood, Calm, Wild)

struct Lamp : Component {
  void Created() override { created = true; }
  void Show(const std::string& what) { shown += what; }
  void Count(int by) { count += by; }
  float power = 1;
  Mood mood = Mood::Calm;
  Ref<Lamp> partner;
  Ref<SceneObject> wire;
  std::vector<Vec2> path;
  std::string shown;
  int count = 0;
  bool created = false;
  // What is listed here can be set or called from files. `shown`, `count` and `created` are left
  // out, as they just record what happened.
  BOOST_DESCRIBE_CLASS(Lamp, (Component), (power, mood, partner, wire, path, Show, Count), (), ())
};
struct Switch : Component {
  Template bulb;
  Action press;
  BOOST_DESCRIBE_CLASS(Switch, (Component), (bulb, press), (), ())
};

namespace {

class SceneFileTest : public testing::Test {
 protected:
  void SetUp() override {
    // The classes must be known by name before a scene that uses them is loaded.
    ClassRegistry::Add<Lamp, Switch>();
    Files::SetContentFolder(folder.path);
    Assets::Clear();
    Stage::Reset();
    listener = AddLogListener([this](const LogEntry& entry) {
      if (entry.type != LogType::Info) log += entry.message + "\n";
    });
  }
  void TearDown() override {
    Stage::Reset();
    RemoveLogListener(listener);
  }
  void Write(const std::string& path, const std::string& text) { ASSERT_TRUE(Files::Write(folder.path + "/" + path, text)); }
  void Load(const std::string& name, LoadMode mode = LoadMode::Single) {
    SceneLoader::Load(name, mode);
    // The load is only asked for above and takes place in this frame.
    Stage::RunFrame(0.01, false);
  }
  Lamp* LampAt(const std::string& path) { return FindObject(path)->Find<Lamp>(); }

  TemporaryFolder folder;
  std::string log;
  int listener = 0;
};

TEST_F(SceneFileTest, ValuesReferencesTemplatesAndCalls) {
  // References in a template are relative to the object that has them: "Wire" is a child of the
  // pair, and ".." in "Second" is the pair itself.
  Write("resources/lamps/pair.json", R"j({"name": "Pair", "components": [{"class": "Lamp", "power": 2, "wire": "Wire"}],
    "children": [{"name": "Wire"}, {"name": "Second", "position": [0, 1], "components": [{"class": "Lamp", "partner": ".."}]}]})j");
  // In "set" a name before the colon picks a child and none means the root. "/Right" is named
  // before that object appears in the file, so references can't be settled while the objects are
  // being read.
  Write("scenes/Room.json", R"j({"objects": [
    {"name": "Switch", "components": [{"class": "Switch", "bulb": "lamps/pair", "press": ["/Left:Lamp.Show(on)", "/Left/Second:Lamp.Count(3)"]}]},
    {"template": "lamps/pair", "name": "Left", "position": [-2, 0, 1], "set": {"Lamp.mood": "Wild", "Lamp.partner": "/Right", "Second:Lamp.path": [[1, 2]], "Second:position": [5, 5]}},
    {"template": "lamps/pair", "name": "Right", "active": false}]})j");
  Load("Room");
  EXPECT_EQ(log, "");
  Lamp* left = LampAt("Left");
  EXPECT_EQ(left->power, 2);
  EXPECT_EQ(left->mood, Mood::Wild);
  EXPECT_EQ(left->partner, LampAt("Right"));
  EXPECT_EQ(left->wire->Path(), "Left/Wire");
  EXPECT_EQ(LampAt("Left/Second")->partner, left);
  EXPECT_EQ(LampAt("Left/Second")->path, std::vector<Vec2>({{1, 2}}));
  // The position set for "Second" is local to "Left": (-2, 0, 1) + (5, 5, 0).
  EXPECT_EQ(LampAt("Left/Second")->Position(), Vec3(3, 5, 1));
  EXPECT_TRUE(left->created);
  EXPECT_FALSE(LampAt("Right")->created) << "inactive";

  Switch* button = FindObject("Switch")->Find<Switch>();
  button->press.Run();
  EXPECT_EQ(left->shown, "on");
  EXPECT_EQ(LampAt("Left/Second")->count, 3);

  Lamp* copy = button->bulb.Instantiate<Lamp>(FindObject("Left"), {9, 9, 9});
  EXPECT_EQ(copy->Position(), Vec3(9, 9, 9));
  EXPECT_TRUE(copy->created);
  // The copy's wire is its own child and not the "Wire" that "Left" already has.
  EXPECT_EQ(copy->wire->Path(), "Left/Pair/Wire");
}

TEST_F(SceneFileTest, EachFaultIsNamedWithFileAndLineAndTheRestStands) {
  // The messages below count lines from the start of this text, so breaking it differently changes
  // the numbers. The two objects named "C" are what makes "/C" ambiguous.
  Write("scenes/Broken.json", R"j({"objects": [
    {"name": "A", "components": [{"class": "Lump"}, {"class": "Lamp", "powr": 3,
       "mood": "Grumpy"}]},
    {"name": "B", "components": [{"class": "Lamp", "power": 4, "partner": "/C"}]},
    {"name": "C", "colour": 1}, {"name": "C", "children": {}}, {"template": "none"}]})j");
  Load("Broken");
  // The lamp keeps its power although its partner can't be found.
  EXPECT_EQ(LampAt("B")->power, 4);
  for (const char* part : {"Broken.json:2: there is no class 'Lump'", "Broken.json:2: 'Lamp' has no value 'powr'", "line 3: mood: ",
                           "'/C' is ambiguous", "Broken.json:5: an object has no 'colour'", "'children' should be a list",
                           "there is no template 'none'"})
    EXPECT_NE(log.find(part), log.npos) << part << " in\n" << log;
}

TEST_F(SceneFileTest, LoadsHappenBetweenFramesAndCanBeHeldBack) {
  Write("scenes/One.json", R"j({"objects": [{"name": "One"}]})j");
  Write("scenes/Two.json", R"j({"objects": [{"name": "Two"}]})j");
  Load("One");
  SceneObject::Create("Guest")->KeepAcrossScenes();
  Load("Two", LoadMode::Additive);
  // An additive load leaves the active scene as it is. "Two" takes over only once "One" has been
  // unloaded.
  EXPECT_EQ(SceneLoader::ActiveName(), "One");
  SceneLoader::Unload("One");
  Stage::RunFrame(0.01, false);
  EXPECT_EQ(SceneLoader::ActiveName(), "Two");

  // The last argument holds the scene back: it is read, but its progress stays at 0.9 and "Two"
  // remains until allowActivation is set.
  auto held = SceneLoader::Load("One", LoadMode::Single, false);
  for (int i = 0; i < 3; ++i) Stage::RunFrame(0.01, false);
  EXPECT_FLOAT_EQ(held->progress, 0.9f);
  EXPECT_TRUE(FindObject("Two"));
  held->allowActivation = true;
  Stage::RunFrame(0.01, false);
  EXPECT_TRUE(held->done && FindObject("One") && FindObject("Guest"));
  EXPECT_FALSE(FindObject("Two"));

  // A Ref to the object of the first load tells it from the new one of the same name.
  Ref<SceneObject> old = FindObject("One");
  Load("One");
  EXPECT_TRUE(FindObject("One") && !old) << "a scene can replace itself";
  Load("Missing");
  EXPECT_TRUE(FindObject("One")) << "a scene that can't be read changes nothing";
  // Only the missing scene has been complained about, and only once.
  EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
  EXPECT_EQ(SceneLoader::Names(), (std::vector<std::string>{"One", "Two"}));
}

TEST_F(SceneFileTest, LoadsAndUnloadsAreToldAfterTheFact) {
  Write("scenes/Room.json", R"j({"objects": [{"name": "Room"}]})j");
  Write("scenes/Gate.json", R"j({"objects": [{"name": "Gate"}]})j");
  std::string heard;
  int loaded = SceneLoader::onSceneLoaded.Add([&](const std::string& name, LoadMode mode) {
    // Looks for the object while the event is being raised, which shows whether the scene is
    // already there. Each object has the name of its scene for this.
    heard += Text(name, mode == LoadMode::Additive ? " joins" : " comes", FindObject(name) ? "; " : " too early; ");
  });
  int once = 0;
  once = SceneLoader::onSceneUnloaded.Add([&](const std::string& name) {
    heard += Text(name, FindObject(name) || SceneLoader::Find(name) ? " too early; " : " has gone; ");
    // The handler removes itself while it is being called, so the unloading of "Room" by the
    // second load is no longer written down.
    SceneLoader::onSceneUnloaded.Remove(once);
  });
  Load("Room");
  Load("Gate", LoadMode::Additive);
  SceneLoader::Unload("Gate");
  Stage::RunFrame(0.01, false);
  Load("Room");
  EXPECT_EQ(heard, "Room comes; Gate joins; Gate has gone; Room comes; ");
  // The event belongs to SceneLoader and lasts longer than this test, while the handler writes to
  // a local string.
  SceneLoader::onSceneLoaded.Remove(loaded);
}

TEST_F(SceneFileTest, MissingAndDamagedTemplatesCostOneLine) {
  Write("resources/damaged.json", "{\"name\": ");
  Write("resources/table.json", "{\"price\": 3}");
  Write("resources/lamp.json", R"j({"components": [{"class": "Lamp"}]})j");
  // "table" is proper JSON but doesn't describe an object, so it is no template. Asking for either
  // writes nothing to the log.
  EXPECT_FALSE(Template("none").Exists() || Template("table").Exists());
  EXPECT_TRUE(Template("lamp").Exists());
  EXPECT_EQ(log, "");
  EXPECT_FALSE(Template("none").Instantiate());
  // A template without a file gives nothing and one line. The exchange empties the log for the
  // next count.
  EXPECT_EQ(std::ranges::count(std::exchange(log, ""), '\n'), 1);
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(Template("damaged").Instantiate()) << "an empty object stands in";
  // The damaged file was used twice but is complained about once.
  EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
}

TEST_F(SceneFileTest, OutsideMessagesArriveWithTheNextFrame) {
  Write("scenes/Room.json", R"j({"objects": [{"name": "Receiver", "components": [{"class": "Lamp"}]}]})j");
  Load("Room");
  // Nothing has been accepted for this name yet, so the message is dropped with a line that names
  // the receiver.
  SendByName("Receiver", "Show", "unasked");
  TaskQueue::DeliverResults();
  EXPECT_EQ(LampAt("Receiver")->shown, "");
  EXPECT_NE(std::exchange(log, "").find("Receiver"), log.npos);
  AcceptMessages("Receiver", "Show");
  AcceptMessages("Nobody", "Show");
  // The join makes sure that the message has been sent before the next check, which shows that
  // sending alone calls nothing on the lamp.
  std::thread([] { SendByName("Receiver", "Show", "hello"); }).join();
  EXPECT_EQ(LampAt("Receiver")->shown, "");
  TaskQueue::DeliverResults();
  EXPECT_EQ(LampAt("Receiver")->shown, "hello");
  // This pair was accepted, but there is no such object, which comes out only at delivery.
  SendByName("Nobody", "Show", "hello");
  TaskQueue::DeliverResults();
  EXPECT_NE(log.find("Nobody"), log.npos);
}

}  // namespace
