#include "engine/data/describe.h"
#include <gtest/gtest.h>

namespace {
enum class Size { Small, Large, Huge = 10 };
BOOST_DESCRIBE_ENUM(Size, Small, Large, Huge)

struct Thing {
  int id = 3;
};
BOOST_DESCRIBE_STRUCT(Thing, (), (id))

struct Ball : Thing {
  float bounce = 0.5f;
  Size size = Size::Large;
  std::vector<Vec2> path;
  std::map<Size, int> prices;
  std::map<int, std::string> names;
  std::optional<Thing> owner;
  Color color;
  DateTime made;
  std::vector<bool> flags;
};
BOOST_DESCRIBE_STRUCT(Ball, (Thing), (bounce, size, path, prices, names, owner, color, made, flags))

class Hidden {
 public:
  int Value() const { return value; }

 private:
  int value = 1;
  BOOST_DESCRIBE_CLASS(Hidden, (), (), (), (value))
};
}  // namespace

TEST(Describe, WritesAndReadsRecords) {
  Ball ball;
  ball.id = 4;
  ball.bounce = 0.1f;
  ball.path = {{1, 2.5f}};
  ball.prices = {{Size::Huge, 7}};
  ball.names = {{-2, "a"}};
  ball.color = {1, 0, 0, 1};
  ball.made = *DateTime::From(2021, 5, 3, 1, 2, 3, DateTime::Kind::Utc);
  ball.flags = {true, false};
  Json json = ToJson(ball);
  EXPECT_EQ(json.ToText(),
            R"({"id":4,"bounce":0.1,"size":1,"path":[[1.0,2.5]],"prices":{"Huge":7},"names":{"-2":"a"},"owner":null,)"
            R"("color":"#ff0000ff","made":"2021-05-03T01:02:03.0000000Z","flags":[true,false]})");
  ball.owner = Thing{9};
  json = ToJson(ball);
  Ball copy;
  std::string error;
  EXPECT_TRUE(FromJson(Json::Parse(json.ToText()), copy, &error)) << error;
  EXPECT_EQ(ToJson(copy), json);
  EXPECT_EQ(copy.owner->id, 9);

  Hidden hidden;
  EXPECT_TRUE(FromJson(Json::Parse(R"({"value":5})"), hidden));
  EXPECT_EQ(hidden.Value(), 5);
}

TEST(Describe, KeepsDefaultsAndNamesTheFirstFault) {
  struct Case { const char *text, *error; };
  for (const Case& c : std::initializer_list<Case>{
           {R"({"unknown":1,"bounce":null,"size":"Huge","id":"8"})", ""},
           {"{\n\"path\":[[1,2],\n\"x\"]}", "line 3: path[1]: expected [x, y], found a text"},
           {R"({"size":"Giant","id":"x"})", "line 1: id: expected a whole number, found a text"},
           {R"({"size":4})", "line 1: size: there is no number 4"},
           {R"({"id":3000000000})", "line 1: id: 3000000000 is out of range"},
           {R"({"owner":{"id":1.5}})", "line 1: owner.id: expected a whole number, found 1.5"},
           {R"({"prices":{"Giant":1}})", "prices.Giant: there is no 'Giant'"},
           {R"([])", "line 1: expected an object, found a list"}}) {
    Ball ball;
    std::string error;
    bool good = FromJson(Json::Parse(c.text), ball, &error);
    EXPECT_EQ(error, c.error);
    EXPECT_EQ(good, error.empty());
    EXPECT_EQ(ball.bounce, 0.5f);
  }

  Ball ball;
  JsonReader reader;
  reader.unknownIsError = true;
  EXPECT_FALSE(reader.Read(Json::Parse(R"({"owner":{"id":1,"bouncy":2}})"), ball, ""));
  EXPECT_EQ(reader.error, "line 1: owner: there is no value called 'bouncy'");
}

TEST(Describe, NamesEnumerationValues) {
  EXPECT_EQ(EnumName(Size::Huge), "Huge");
  EXPECT_EQ(EnumName(Size(5)), "5");
  EXPECT_EQ(EnumFromName<Size>("Large"), Size::Large);
  EXPECT_EQ(EnumFromName<Size>("large"), std::nullopt);
  EXPECT_EQ(EnumValues<Size>().size(), 3u);
}
