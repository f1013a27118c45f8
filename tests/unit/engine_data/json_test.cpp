/*
 * Checks the JSON reader and writer: exact round trips, lenient conversion, the place named in an
 * error, the line kept with a value, and the order of object members. The last test feeds randomly
 * damaged texts to the parser, from a fixed seed so that a failure can be repeated.
 */
#include "engine/data/json.h"
#include <gtest/gtest.h>
#include <cmath>
#include "engine/base/random.h"

TEST(Json, KeepsValuesThroughTextAndBack) {
  const char* text =
      R"({"whole":9007199254740993,"part":0.1,"tenth":1.0,"list":[1,true,null,"é \"x\"\\\n\u0001"],"empty":{},"":[]})";
  std::string error = "old";
  Json json = Json::Parse(text, &error);
  EXPECT_EQ(error, "");
  EXPECT_EQ(json.ToText(), text);
  EXPECT_EQ(Json::Parse(json.ToText(true)), json);
  // This is 2 to the power 53, plus 1, which a double can't hold, so whole numbers must be kept as
  // integers.
  EXPECT_EQ(json["whole"].Int(), 9007199254740993);
  // Widened to a double, 0.1f would be written as 0.10000000149011612.
  EXPECT_EQ(Json(0.1f).ToText(), "0.1");
  EXPECT_EQ(Json(NAN).ToText(), "null");
}

TEST(Json, ReadsForgivingly) {
  Json json = Json::Parse(R"({"n":"12","f":2.9,"t":"x","b":1,"huge":1e300})");
  EXPECT_EQ(json["n"].Int(), 12);
  EXPECT_EQ(json["f"].Int(), 2);
  EXPECT_EQ(json["t"].Int(7), 7);
  // 1e300 fits no integer, so the default comes back, as it does for the text "x".
  EXPECT_EQ(json["huge"].Int(7), 7);
  EXPECT_TRUE(json["b"].Bool());
  EXPECT_EQ(json["f"].Text(), "2.9");
  // A missing member gives a null value that can be asked further, so a chain needs no checks in
  // between.
  EXPECT_EQ(json["none"]["deeper"][size_t(3)].Text("default"), "default");
}

TEST(Json, SaysWhereATextIsDamaged) {
  std::string error;
  EXPECT_TRUE(Json::Parse("{\n  \"a\": 1,\n  \"b\" 2}", &error).IsNull());
  EXPECT_TRUE(error.starts_with("line 3, column 7")) << error;
  // The length 4 keeps the zero byte and the x after it; without it the text would end as a valid
  // {}. The 100000 brackets would overflow the stack of a parser that recurses without a limit.
  for (std::string bad : {std::string(), std::string("{"), std::string("[1,]"), std::string("{}x"), std::string("{}\0x", 4),
                          std::string("\"\xff"), std::string("[1e999]"), std::string(100000, '['), std::string("[\"a\nb\"]")}) {
    EXPECT_TRUE(Json::Parse(bad, &error).IsNull());
    EXPECT_NE(error, "") << bad.substr(0, 20);
  }
}

TEST(Json, KnowsTheLineOfEachValue) {
  Json json = Json::Parse("{\"a\":\n[1,\n {\"b\":\n2}]}");
  EXPECT_EQ(json["a"].Line(), 2);
  EXPECT_EQ(json["a"][size_t(1)].Line(), 3);
  EXPECT_EQ(json["a"][size_t(1)]["b"].Line(), 4);
}

TEST(Json, FindsMembersOfLargeObjectsInTheirOrder) {
  JsonObject object;
  for (int i = 0; i < 1000; ++i) object["key" + std::to_string(i)] = i;
  for (int i = 0; i < 1000; i += 2) EXPECT_TRUE(object.Remove("key" + std::to_string(i)));
  object["key1"] = -1;                                        // keeps its place
  // The lookups below run on the copy, so it has to find its members without help from the
  // original.
  JsonObject copy = object;
  EXPECT_EQ(copy.size(), 500u);
  EXPECT_EQ(copy.begin()->name, "key1");
  EXPECT_EQ(copy.begin()->value.Int(), -1);
  for (int i = 3; i < 1000; ++i) {
    const Json* found = copy.Find("key" + std::to_string(i));
    ASSERT_EQ(found != nullptr, i % 2 == 1);
    ASSERT_EQ(found ? found->Int() : i, i);
  }
}

// A damaged file may read as something else or not at all, but it never does harm.
TEST(Json, SurvivesAnyDamage) {
  Random::Seed(5);
  const std::string sound = Json(JsonObject{{"pairs", JsonList{JsonObject{{"k", "coins"}, {"v", "12\\\"3é"}}, 1.5, nullptr}}}).ToText(true);
  for (int i = 0; i < 20000; ++i) {
    std::string text = sound;
    for (int changes = Random::Range(1, 5); changes > 0; --changes) {
      size_t at = size_t(Random::Range(0, int(text.size())));
      if (Random::Chance(0.2f)) text.resize(at + 1);
      else if (Random::Chance(0.5f)) text.erase(at, 1 + Random::Range(0, 8));
      else text[at] = char(Random::Range(0, 256));
      // An empty text would leave the next change no position to work on.
      if (text.empty()) text = "?";
    }
    std::string error;
    Json json = Json::Parse(text, &error);
    ASSERT_TRUE(!error.empty() || Json::Parse(json.ToText()) == json) << text;
  }
}
