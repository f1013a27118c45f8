/*
 * Starts the save store again and again on a temporary folder and checks which copy of the data it
 * goes on from. The same values can lie in the main file, a temp file, a backup and the
 * preferences. The tests damage, remove, edit or block some of these, call Restart, and look at
 * the values that come out. Disk work is queued, so a test has to drain the queue before it reads
 * or changes a file. Small checks of version, date and number helpers stand at the end.
 */
#include <gtest/gtest.h>
#include <random>
#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "engine/data/task_queue.h"
#include "engine/device/settings.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/save/saved_data_helper.h"
#include "sdk/util/math_utils.h"
#include "sdk/util/system_utils.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

namespace {

// The defaults matter: text that can't be parsed gives a Pet whose name is still "none".
struct Pet {
  std::string name = "none";
  int age = 0;
};
BOOST_DESCRIBE_STRUCT(Pet, (), (name, age))

class SavedDataTest : public testing::Test {
 protected:
  void SetUp() override { Restart(); }
  void TearDown() override { TaskQueue::Drain(); }
  /// As a new process would: nothing is remembered but what lies on the disk.
  void Restart() {
    // The order counts: what is pending goes to the disk first, and only then is memory replaced
    // by what the disk holds. Tests rely on this when they set a value without saving and expect
    // it after the start.
    Preferences::Flush();
    TaskQueue::Drain();
    Preferences::Reload();
    Settings::Set("version", "1.2.3");
    SavedData::Init();
    // Init may queue writes of its own. They are finished here, so a test can touch the files
    // right after a Restart.
    TaskQueue::Drain();
  }
  void SaveAndWait() {
    SavedData::Save();
    TaskQueue::Drain();
  }
  std::string Path(const std::string& name) { return folder + "/files/" + name; }
  // Changes the main file alone, so the preferences still hold the earlier values. A failed ASSERT
  // leaves only this helper, and the calling test goes on.
  void Edit(const std::string& from, const std::string& to) {
    ASSERT_TRUE(Files::Write(Path("saved_data.json"), Replace(*Files::Read(Path("saved_data.json")), from, to)));
  }
  // Leaves the files as the only source for the next Restart. The flush and the drain bring the
  // deletion to the disk too.
  void LosePreferences() {
    Preferences::DeleteAll();
    Preferences::Flush();
    TaskQueue::Drain();
  }

  TemporaryFolder place;
  const std::string& folder = place.path;
  QuietLog quiet;
};

/// Notes why the store had to recover.
struct Reports : FirebaseService {
  // Static, because the service object is handed over to OutsideServices and the test reads the
  // causes without it.
  static inline std::vector<std::string> causes;
  void LogEvent(const std::string& name, const EventParameters& parameters) override {
    if (name == "saved_data_recovered") causes.push_back(std::get<std::string>(parameters.at(0).second));
  }
};

TEST_F(SavedDataTest, TheFileHasItsLayoutToTheByte) {
  SavedPairs pairs;
  pairs.Set("Coins", "12");
  pairs.Set("PetData", R"({"name":"Mo"})");
  std::string text = SaveFile::Write(pairs);
  EXPECT_EQ(text,
            "{\n\t\"pairs\":[\n\t\t{\n\t\t\t\"k\":\"Coins\",\n\t\t\t\"v\":\"12\"\n\t\t},\n\t\t{\n\t\t\t\"k\":\"PetData\",\n\t\t\t\"v\":\"{\\\"name\\\":\\\"Mo\\\"}\"\n\t\t}\n\t]\n}");
  // Padding brings a short save to exactly 100000 bytes. The search below starts two places after
  // the last brace, so the one character right behind the brace isn't checked, and all that
  // follows must be spaces.
  SaveFile::Pad(text);
  EXPECT_EQ(text.size(), 100000u);
  EXPECT_EQ(text.find_first_not_of(' ', text.rfind('}') + 2), text.npos);
  EXPECT_EQ(SaveFile::Write({}), "{\n\t\"pairs\":[\n\t]\n}");
}

TEST_F(SavedDataTest, ANewPlayerGetsAWholeFile) {
  std::string text = *Files::Read(Path("saved_data.json")), error;
  EXPECT_EQ(text.size(), 100000u);
  std::optional<SavedPairs> pairs = SaveFile::Read(text, error);
  ASSERT_TRUE(pairs) << error;
  const char* const keys[] = {"last_launch_version_code", "save_number", "player_id", "session_num", "total_play_time", "first_launch_timestamp", "first_launch_version_code"};
  ASSERT_GE(pairs->All().size(), std::size(keys));
  // The first seven keys must stand in this order, and more may follow them.
  for (size_t i = 0; i < std::size(keys); ++i) EXPECT_EQ(pairs->All()[i].key, keys[i]);
  const std::string& id = *pairs->Find("player_id");
  EXPECT_EQ(id.size(), 16u);
  // At least three digits lead the id. An id made of digits alone would pass as well, since npos
  // is larger than 3.
  EXPECT_GE(id.find_first_not_of("0123456789"), 3u);
  EXPECT_EQ(id.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ"), id.npos);

  // What fills the file by itself gets nothing added.
  SavedData::SetString("long", std::string(100000, 'x'));
  SaveAndWait();
  // The value alone has 100000 characters, so the text is past the padded size and must end with
  // its own closing brace.
  EXPECT_TRUE(Files::Read(Path("saved_data.json"))->ends_with("\n\t]\n}"));
}

TEST_F(SavedDataTest, AnyTextSurvivesARestart) {
  const std::vector<std::string> texts = {"", "plain", "say \"hi\"", "back\\slash \\\" both", "line\nfeed\ttab\x01", "[\"a\",\"b\"]",
                                          "{\"quote\":\"\\\"\"}", "\xF0\x9F\x8D\x93 \xC3\xA9", "{not json"};
  for (size_t i = 0; i < texts.size(); ++i) SavedData::SetString("text" + std::to_string(i), texts[i]);
  SavedDataHelper::SetAsJson("pet", Pet{"\"Mo\" \\", 3});
  SaveAndWait();
  // Without the preferences, each text has to come back through the escaping of the file.
  LosePreferences();
  Restart();
  for (size_t i = 0; i < texts.size(); ++i) EXPECT_EQ(SavedData::GetString("text" + std::to_string(i), "missing"), texts[i]);
  Pet pet = SavedDataHelper::GetFromJson<Pet>("pet");
  EXPECT_EQ(pet.name, "\"Mo\" \\");

  SavedData::SetString("old", R"({\"name\":\"Old\",\"age\":7})");     // as older versions left it in the preferences
  EXPECT_EQ(SavedDataHelper::GetFromJson<Pet>("old").age, 7);
  SavedData::SetString("broken", "{\"name\":");
  EXPECT_EQ(SavedDataHelper::GetFromJson<Pet>("broken").name, "none");
  // A failed parse gives the default Pet but leaves the stored text as it was.
  EXPECT_EQ(SavedData::GetString("broken"), "{\"name\":");
  // A field of the wrong type doesn't spoil the others: age is no number here, yet name is read.
  SavedData::SetString("odd", R"({"age":"seven","name":"Odd"})");
  EXPECT_EQ(SavedDataHelper::GetFromJson<Pet>("odd").name, "Odd");
}

TEST_F(SavedDataTest, WhatIsDamagedOrLostIsFoundAgain) {
  std::string player = SavedData::player_id;
  EXPECT_EQ(player.size(), 16u);
  EXPECT_TRUE(SavedData::first_run);
  SavedData::SetInt("Coins", 5);
  SaveAndWait();
  SavedData::SetInt("Coins", 6);
  SaveAndWait();

  // The damaged text stops in the middle of a key, so it can't be parsed. The whole one is the
  // newest save, with 6 coins.
  const std::string damaged = "{\"pairs\":[{\"k\":\"Co", whole = *Files::Read(Path("saved_data.json"));
  ASSERT_TRUE(Files::Write(Path("saved_data.json"), damaged) && Files::Write(Path("saved_data_temp.json"), whole));
  LosePreferences();
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 6) << "from the file that was never put in place";

  // The backup gets 5 coins instead of 6, so the result tells which file was read.
  ASSERT_TRUE(Files::Write(Path("saved_data.json"), damaged) && Files::Write(Path("saved_data_backup.json"), Replace(whole, "\"6\"", "\"5\"")));
  Files::Remove(Path("saved_data_temp.json"));
  LosePreferences();
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 5) << "from the backup";
  EXPECT_EQ(SavedData::player_id, player);
  EXPECT_FALSE(SavedData::first_run);

  SavedData::SetInt("Coins", 7);
  SaveAndWait();
  int session = SavedData::session_num;
  // The listener is there before any analytics service. The cause of the next recovery has to be
  // kept until the service and the component are added below.
  const int listener = SavedData::onRecovered.Add(FirebaseWrapper::TrackRecovery);
  ASSERT_TRUE(Files::Remove(folder + "/files"));
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 7) << "from the preferences";
  EXPECT_EQ(SavedData::player_id, player);
  // The count goes on by exactly one, so the preferences carried the session number along with the
  // coins.
  EXPECT_EQ(SavedData::session_num, session + 1);
  OutsideServices::firebase = std::make_unique<Reports>();
  SceneObject::Create("Analytics")->Add<FirebaseWrapper>();
  ASSERT_FALSE(Reports::causes.empty());
  EXPECT_EQ(Reports::causes.back(), "file_does_not_exist") << "also what happened before the analytics came";
  // onRecovered belongs to SavedData and outlasts this test, so the listener has to be taken off
  // again.
  SavedData::onRecovered.Remove(listener);
  Stage::Reset();

  SaveAndWait();
  SavedData::SetInt("Coins", 8);
  SaveAndWait();
  // This is the state between two steps of a save: the new file is complete under its temp name
  // and the main name is free.
  ASSERT_TRUE(Files::Move(Path("saved_data.json"), Path("saved_data_temp.json")));
  LosePreferences();
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 8) << "from the file that was about to take the other's place";

  SaveAndWait();
  ASSERT_TRUE(Files::Remove(Path("saved_data.json")) && Files::Remove(Path("saved_data_temp.json")));
  LosePreferences();
  Restart();
  EXPECT_EQ(SavedData::player_id, player) << "a readable backup is no new player";

  // A write that is still under way doesn't bring back what was deleted.
  for (int i = 0; i < 5; ++i) SavedData::Save();
  // Five saves are queued and not yet drained when everything is cleared. No main file may be
  // there once the queue is empty.
  SavedData::Clear();
  TaskQueue::Drain();
  EXPECT_FALSE(Files::Exists(Path("saved_data.json")));
  Restart();
  EXPECT_NE(SavedData::player_id, player);
}

TEST_F(SavedDataTest, WhatOnlyThePreferencesCouldKeepIsNotLost) {
  SavedData::SetInt("Coins", 5);
  SavedData::SetInt("Sold", 1);
  SaveAndWait();
  // Something lies where the half-written file belongs.
  ASSERT_TRUE(Files::Remove(Path("saved_data_temp.json")) && Files::MakeFolder(Path("saved_data_temp.json/full")));
  // The folder under the temp name makes the save fail, so the main file keeps 5 coins and the key
  // Sold. The preferences have 500 and no Sold, and the start must follow them in both, even
  // though the file can be read.
  SavedData::SetInt("Coins", 500);
  SavedData::DeleteKey("Sold");
  SaveAndWait();
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 500);
  EXPECT_FALSE(SavedData::HasKey("Sold"));
  ASSERT_TRUE(Files::Remove(Path("saved_data_temp.json")));
  SaveAndWait();

  // With the file whole again, it comes first again.
  Edit("\"500\"", "\"501\"");
  // The preferences still say 500 and the file says 501. After a save that succeeded, a changed
  // file wins.
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 501);
}

/// Whoever edits the file, puts an older one back or brings another player's sees its values, also after the game was killed.
TEST_F(SavedDataTest, AFileThatSomebodyHasPutThereCounts) {
  // Saves the given number of times and returns the main file's text. Each hat is a key of its
  // own, so the hats found later show which saves the values came from.
  auto play = [&](int saves, int coins, const char* hat) {
    for (; saves > 0; --saves) {
      SavedData::SetInt("Coins", coins);
      SavedData::SetString(hat, "worn");
      SaveAndWait();
    }
    return *Files::Read(Path("saved_data.json"));
  };
  // Takes the number out of a save, which gives the form that saves had without it. The text must
  // be readable, as the result of Read is used unchecked.
  auto older = [](const std::string& file) {
    std::string error;
    SavedPairs pairs = *SaveFile::Read(file, error);
    pairs.Remove("save_number");
    return SaveFile::Write(pairs);
  };
  auto begin = [&] {
    SavedData::Clear();
    Restart();
    return SavedData::player_id;
  };
  // The initializers run from left to right on one player: less is taken after one save, equal
  // after two and more after twenty-two. The own player in each case below makes two.
  const std::string other = begin(), less = play(1, 10, "Crown"), equal = play(1, 11, "Crown"), more = play(20, 12, "Crown");
  std::string own, old, last;
  // The files are functions and player is a reference because own, old and last get their values
  // only inside the loop. A file that names a player replaces everything, hats included. The one
  // written by hand holds nothing but Coins, so the id and both hats of the own player stay.
  struct {
    const char* what;
    std::function<std::string()> file;
    const std::string& player;
    int coins;
    const char* hats;
  } cases[] = {
      {"edited", [&] { return Replace(last, "\"7\"", "\"8\""); }, own, 8, "Straw Polka"},
      {"edited and laid out anew", [&] { return Replace(Replace(last, "\"7\"", "\"8\""), "\t", "  "); }, own, 8, "Straw Polka"},
      {"the last but one", [&] { return old; }, own, 5, "Straw"},
      {"an old one, edited", [&] { return Replace(old, "\"5\"", "\"6\""); }, own, 6, "Straw"},
      {"an old one, from before saves had numbers", [&] { return older(old); }, own, 5, "Straw"},
      {"written by hand", [&] { return R"({"pairs": [{"k": "Coins", "v": "1"}]})"; }, own, 1, "Straw Polka"},
      {"another player's, with fewer saves", [&] { return less; }, other, 10, "Crown"},
      {"another player's, with as many", [&] { return equal; }, other, 11, "Crown"},
      {"another player's, with more", [&] { return more; }, other, 12, "Crown"},
      {"another player's, edited", [&] { return Replace(equal, "\"11\"", "\"13\""); }, other, 13, "Crown"},
  };
  for (const auto& put : cases) {
    for (bool isKilled : {false, true}) {
      SCOPED_TRACE(Text(put.what, isKilled ? ", after a kill" : ""));
      own = begin();
      old = play(1, 5, "Straw");
      last = play(1, 7, "Polka");
      // The 9 is newer than the file of the last save, but the file put there still has to win
      // over it.
      if (isKilled) SavedData::SetInt("Coins", 9);              // only in the preferences
      ASSERT_TRUE(Files::Write(Path("saved_data.json"), put.file()));
      // The second start must agree with the first, so what the first one writes may not bring the
      // replaced values back.
      for (int start = 0; start < 2; ++start) {
        Restart();
        EXPECT_EQ(SavedData::GetInt("Coins"), put.coins);
        EXPECT_EQ(SavedData::player_id, put.player);
        std::string hats;
        for (const char* hat : {"Straw", "Polka", "Crown"})
          if (SavedData::HasKey(hat)) hats += Text(hats.empty() ? "" : " ", hat);
        EXPECT_EQ(hats, put.hats);
      }
      // What follows is newer, even where it gets no further than the preferences.
      Files::Remove(Path("saved_data_temp.json"));
      // Blocks the save, so the 20 coins reach the preferences only. They must now win over the
      // file that won just before.
      ASSERT_TRUE(Files::MakeFolder(Path("saved_data_temp.json/full")));
      SavedData::SetInt("Coins", 20);
      SaveAndWait();
      Restart();
      EXPECT_EQ(SavedData::GetInt("Coins"), 20);
      // Frees the temp name, as the next case needs saves that succeed.
      Files::Remove(Path("saved_data_temp.json"));
    }
  }
}

TEST_F(SavedDataTest, ACopiedFolderGoesOnFromItsOwnSave) {
  SavedData::SetInt("Coins", 5);
  SaveAndWait();
  Restart();
  TemporaryFolder copy;
  std::filesystem::copy(folder, copy.path, std::filesystem::copy_options::recursive);
  // The player folder is set before each start here, so it is certain which of the two folders
  // Restart reads.
  Files::SetPlayerFolder(folder);
  Restart();
  // From here the two differ: the original goes on to 6 coins while the copy stays at 5. Neither
  // may take over the other's values.
  SavedData::SetInt("Coins", 6);
  SaveAndWait();
  Restart();

  Files::SetPlayerFolder(copy.path);
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 5);
  Files::SetPlayerFolder(folder);
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 6);

  // Also when somebody edits it there, before its first start.
  std::filesystem::remove_all(copy.path);
  std::filesystem::copy(folder, copy.path, std::filesystem::copy_options::recursive);
  const std::string file = copy.path + "/files/saved_data.json";
  // The copy has not been started since it was made, and its preferences still say 6. The edited
  // file has to count all the same.
  ASSERT_TRUE(Files::Write(file, Replace(*Files::Read(file), "\"6\"", "\"7\"")));
  Files::SetPlayerFolder(copy.path);
  Restart();
  EXPECT_EQ(SavedData::GetInt("Coins"), 7);
}

/// Saves of older versions have no number.
TEST_F(SavedDataTest, OldSavesAreRead) {
  using Values = std::vector<std::pair<const char*, const char*>>;
  // Without a save number, total_play_time decides, but only if PlayerPref_has_backup is set. With
  // 91 against 90 the preferences win, and Hat, which they lack, is gone. With 80 against 90 the
  // file wins. With 5000 and no such mark the file wins too. At equal times the file's values stay
  // and Hat is added from the preferences.
  struct {
    const char* what;
    Values file, preferences;
    const char *coins, *hat;
  } cases[] = {
      {"from before there were files", {}, {{"Coins", "3"}, {"Hat", "Straw"}}, "3", "Straw"},
      {"some values never came into the file", {{"Coins", "5"}, {"total_play_time", "90"}},
       {{"Coins", "5"}, {"total_play_time", "90"}, {"Hat", "Straw"}, {"PlayerPref_has_backup", "1"}}, "5", "Straw"},
      {"the game ended before it had written the file", {{"Coins", "5"}, {"Hat", "Straw"}, {"total_play_time", "90"}},
       {{"Coins", "2"}, {"total_play_time", "91"}, {"PlayerPref_has_backup", "1"}}, "2", "none"},
      {"the preferences are older", {{"Coins", "5"}, {"Hat", "Straw"}, {"total_play_time", "90"}},
       {{"Coins", "2"}, {"total_play_time", "80"}, {"PlayerPref_has_backup", "1"}}, "5", "Straw"},
      {"the preferences are left from before there were files", {{"Coins", "5"}, {"Hat", "Straw"}, {"total_play_time", "90"}},
       {{"Coins", "2"}, {"total_play_time", "5000"}}, "5", "Straw"},
  };
  for (const auto& old : cases) {
    SCOPED_TRACE(old.what);
    SavedData::Clear();
    // Written straight to the preferences, past SavedData, so that no save number gets in.
    for (const auto& [key, value] : old.preferences) Preferences::Set(key, value);
    SavedPairs file;
    for (const auto& [key, value] : old.file) file.Set(key, value);
    // A case with no file values writes no file at all, and the start finds only preferences.
    ASSERT_TRUE(file.IsEmpty() || Files::Write(Path("saved_data.json"), SaveFile::Write(file)));
    for (int start = 0; start < 2; ++start) {
      Restart();
      EXPECT_EQ(SavedData::GetString("Coins"), old.coins);
      EXPECT_EQ(SavedData::GetString("Hat", "none"), old.hat);
    }
  }
}

TEST_F(SavedDataTest, AFullDiskCostsTheCopies) {
  for (const char* copy : {"saved_data_temp.json", "saved_data_backup.json"}) {        // of the first save, of all later ones
    ASSERT_TRUE(Files::Exists(Path(copy)));
    const int coins = SavedData::GetInt("Coins") + 1;
    SavedData::SetInt("Coins", coins);
    // A write to /dev/full fails for want of space. Creating the link throws if the name is taken,
    // so the second round also depends on the first link being gone.
    std::filesystem::create_symlink("/dev/full", Path("saved_data_temp.json.new"));      // for one write
    SaveAndWait();
    // The new coins must have reached some file in spite of the failed write, as nothing else is
    // left to read.
    LosePreferences();
    Restart();
    EXPECT_EQ(SavedData::GetInt("Coins"), coins);
  }
}

TEST_F(SavedDataTest, ARescueFromThePreferencesSurvivesTheNextAccident) {
  SavedData::SetString("Friends", "StrawberryCat");
  // Set past SavedData, in the same preferences the rescue reads from. The rescue has to tell such
  // keys from those of the save.
  Preferences::Set("Music", "0");
  SaveAndWait();
  ASSERT_TRUE(Files::Remove(folder + "/files"));
  Restart();
  // The start before this one read the preferences. With those gone, the next can find Friends
  // only if that start wrote it back to a file.
  LosePreferences();
  Restart();
  EXPECT_EQ(SavedData::GetString("Friends"), "StrawberryCat");
  EXPECT_FALSE(SavedData::HasKey("Music")) << "it belongs to the preferences alone";
}

TEST_F(SavedDataTest, AFlippedBitTakesNoFriend) {
  const std::filesystem::path file = Path("saved_data.json");
  std::string flipped;
  for (bool isEdited : {false, true}) {
    SavedData::SetString("CherryPandaData", "{}");
    SavedData::SetInt("Coins", 4);
    SavedData::Save();
    TaskQueue::Wait();                           // killed before anything else could follow from it
    SavedData::SetInt("Coins", 5);               // only in the preferences
    const auto time = std::filesystem::last_write_time(file);
    // C and B differ in one bit, and the text stays valid JSON, so parsing alone can't show the
    // change.
    flipped = Replace(*Files::Read(file), "Cherry", "Bherry");
    ASSERT_TRUE(Files::Write(file, flipped));
    // The file's time tells damage from an edit. With the old time put back, the start distrusts
    // the file and takes 5 coins from the preferences. With a new time the file counts: 4 coins
    // and the changed key, and the friend under the old key is kept as well.
    if (!isEdited) std::filesystem::last_write_time(file, time);
    Restart();
    EXPECT_TRUE(SavedData::HasKey("CherryPandaData"));
    EXPECT_EQ(SavedData::HasKey("BherryPandaData"), isEdited);
    EXPECT_EQ(SavedData::GetInt("Coins"), isEdited ? 4 : 5);
  }

  // With nothing better left it is still a save.
  const std::string player = SavedData::player_id;
  // Now the altered file is the only copy, and refusing it would make a new player.
  ASSERT_TRUE(Files::Remove(folder + "/files") && Files::Write(Path("saved_data.json"), flipped));
  LosePreferences();
  Restart();
  EXPECT_EQ(SavedData::player_id, player);
}

TEST_F(SavedDataTest, ADamagedCharacterIsReplaced) {
  SavedData::SetString("Name", "Zo\xC3\xAB!");
  SaveAndWait();
  // 0xAB becomes 0x2B, which is a plus sign. The byte 0xC3 before it then begins a character that
  // isn't completed.
  Edit("\xC3\xAB", "\xC3\x2B");
  Restart();
  SaveAndWait();
  std::string text = *Files::Read(Path("saved_data.json"));
  // Only the broken byte is replaced, and the plus sign after it stays.
  EXPECT_NE(text.find("\"Zo\uFFFD+!\""), text.npos);
  // Decoding and encoding give the same bytes, so the saved file is valid UTF-8 throughout.
  EXPECT_EQ(EncodeUtf8(DecodeUtf8(text)), text);
}

TEST_F(SavedDataTest, ADamagedNumberStopsNothing) {
  SavedData::Clear();
  // "1O" ends in the letter O, so none of these values is a number. The id is shorter than a new
  // one and must be kept as it is.
  Files::Write(Path("saved_data.json"), SaveFile::Write([] {
    SavedPairs pairs;
    for (const char* key : {"session_num", "total_play_time", "first_launch_timestamp", "first_launch_version_code", "Coins"}) pairs.Set(key, "1O");
    pairs.Set("player_id", "001ABC");
    return pairs;
  }()));
  Restart();
  EXPECT_EQ(SavedData::player_id, "001ABC");
  // An unreadable session number counts as none, so this start is the first session.
  EXPECT_EQ(SavedData::session_num, 1);
  EXPECT_EQ(SavedData::GetInt("Coins", 3), 3);
}

TEST_F(SavedDataTest, AutosaveFollowsTheFirstChangeAndAFailedWriteIsTriedAgain) {
  // One change and one update in each frame of 0.1 seconds, so the number of coins is the number
  // of frames played.
  auto play = [](double seconds) {
    for (double time = 0; time < seconds; time += 0.1) {
      SavedData::SetInt("Coins", SavedData::GetInt("Coins") + 1);
      Stage::RunFrame(0.1, false);
      SavedData::Update();
    }
    TaskQueue::Drain();
  };
  auto saved = [this] {
    std::string error;
    std::optional<SavedPairs> pairs = SaveFile::Read(*Files::Read(Path("saved_data.json")), error);
    return pairs->Find("Coins") ? std::atoi(pairs->Find("Coins")->c_str()) : 0;
  };
  // Nine frames, up to 0.8 seconds after the first change: too early for the autosave.
  play(0.85);
  EXPECT_EQ(saved(), 0);
  play(0.45);
  // Fourteen frames have run by now, but the save holds the coins of about a second after the
  // first change. Later changes didn't put it off.
  int first = saved();
  EXPECT_GE(first, 10);
  EXPECT_LE(first, 12);

  // Something lies where the half-written file belongs.
  ASSERT_TRUE(Files::Remove(Path("saved_data_temp.json")) && Files::MakeFolder(Path("saved_data_temp.json/full")));
  play(1.5);
  // The save that failed left the main file as it was.
  EXPECT_EQ(saved(), first);
  ASSERT_TRUE(Files::Remove(Path("saved_data_temp.json")));
  for (int i = 0; i < 60; ++i) {               // nothing changes any more, and still it gets there
    Stage::RunFrame(0.1, false);
    SavedData::Update();
  }
  TaskQueue::Drain();
  EXPECT_EQ(saved(), SavedData::GetInt("Coins"));
}

TEST_F(SavedDataTest, DamagedFilesNeverCrashNorGoBehindTheBestCopy) {
  SavedData::SetInt("Coins", 1);
  SaveAndWait();
  SavedData::SetInt("Coins", 2);
  SaveAndWait();
  const std::string names[] = {"saved_data.json", "saved_data_backup.json"};
  const std::string whole[] = {*Files::Read(Path(names[0])), *Files::Read(Path(names[1]))};
  // The fixed seed gives the same damage in each run, so a failing round can be repeated.
  std::mt19937 dice(5);
  int rounds = std::getenv("LONG") ? 5000 : 300;
  for (int round = 0; round < rounds; ++round) {
    std::optional<int> best;
    for (int i = 0; i < 2; ++i) {
      std::string text = whole[i], error;
      // Damage is placed before the end of the last brace, as a hit in the padding behind it would
      // change no value.
      size_t used = text.rfind('}') + 1, place = dice() % used;
      switch (dice() % 5) {
        case 0: text.resize(place); break;
        case 1: text[place] ^= char(1 << dice() % 8); break;
        case 2: text.clear(); break;
        case 3: text.erase(place, dice() % 50); break;
        default: break;
      }
      ASSERT_TRUE(Files::Write(Path(names[i]), text));
      // What was changed in a readable file counts as what it says.
      std::optional<SavedPairs> read = SaveFile::Read(text, error);
      // The main file comes first in the loop, so the backup counts only if the main file can't be
      // read. A readable file without a usable number of coins stands for 0 and still comes before
      // the backup.
      if (read && !best) best = read->Find("Coins") ? ParseInt(*read->Find("Coins")).value_or(0) : 0;
    }
    // The temp file would be one more source, which best knows nothing of.
    Files::Remove(Path("saved_data_temp.json"));
    LosePreferences();
    Restart();
    EXPECT_EQ(SavedData::GetInt("Coins", 0), best.value_or(0)) << "round " << round;
  }
}

TEST(SdkUtils, VersionsDatesAndNumbers) {
  QuietLog quiet;
  // Each part has three digits' room: 1 * 1000000 + 2 * 1000 + 3 = 1002003. With two parts it is 1
  // * 1000 + 2 = 1002.
  EXPECT_EQ(SystemUtils::ConvertVersionStringToCode("1.2.3"), 1002003);
  EXPECT_EQ(SystemUtils::ConvertVersionStringToCode("1.2"), 1002);
  EXPECT_EQ(SystemUtils::ConvertVersionStringToCode("1.2.x"), -1);
  // This would give 2147483648, one more than a 32-bit int can hold.
  EXPECT_EQ(SystemUtils::ConvertVersionStringToCode("2147.483.648"), -1);
  EXPECT_EQ(SystemUtils::ConvertVersionCodeToString(1002003), "1_2_3");
  EXPECT_EQ(SystemUtils::GetBundleID("air.com.x"), "com.x");

  // With both signs present the last one is the decimal sign, and the other only groups digits.
  // The 9 is the fallback for text that is no number.
  struct { const char* text; double number; } numbers[] = {{"1,5", 1.5}, {"1.234,5", 1234.5}, {"1,234.5", 1234.5}, {"-2e3", -2000}, {"none", 9}};
  for (auto& [text, number] : numbers) EXPECT_DOUBLE_EQ(MathUtils::ParseDouble(text, 9), number) << text;

  // Today is 10 June 2026. 13 June is near enough to stand. 3 August is too far ahead, but swapped
  // it is 8 March, which has passed. 25 August can't be swapped, as there is no month 25, so the
  // fallback comes back.
  WallClock::Set(*DateTime::From(2026, 6, 10));
  auto date = [](int month, int day) { return *DateTime::From(2026, month, day); };
  EXPECT_EQ(SystemUtils::GetValidatedDate(date(6, 13), DateTime::MIN), date(6, 13));
  EXPECT_EQ(SystemUtils::GetValidatedDate(date(8, 3), DateTime::MIN), date(3, 8)) << "day and month were swapped";
  EXPECT_EQ(SystemUtils::GetValidatedDate(date(8, 25), DateTime::MIN), DateTime::MIN);
  // The clock is shared, and a later test would otherwise still see the set date.
  WallClock::UseReal();
}

}  // namespace
