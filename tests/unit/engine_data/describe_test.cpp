/*
 * Describes a few sample types with Boost.Describe and checks that a record written by ToJson
 * comes back through FromJson unchanged. Further tests cover input that doesn't fit: what leaves a
 * default in place, and which line and path the error text names. Ball inherits from Thing and
 * mixes many kinds of field, so its expected text pins down their JSON form.
 */
#include "engine/data/describe.h"
#include <gtest/gtest.h>

namespace {
// The gap before 10 leaves numbers such as 4 and 5 without a name, which the tests below rely on.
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
// The base comes first, then the members in this order; the JSON text and the search for faults
// follow it.
BOOST_DESCRIBE_STRUCT(Ball, (Thing), (bounce, size, path, prices, names, owner, color, made, flags))

#define MANY_SOUNDS \
  S0, S1, S2, S3, S4, S5, S6, S7, S8, S9, S10, S11, S12, S13, S14, S15, S16, S17, S18, S19, S20, S21, S22, S23, \
  S24, S25, S26, S27, S28, S29, S30, S31, S32, S33, S34, S35, S36, S37, S38, S39, S40, S41, S42, S43, S44, S45, \
  S46, S47, S48, S49, S50, S51, S52, S53, S54, S55, S56, S57, S58, S59, S60, S61, S62, S63, S64, S65, S66, S67, \
  S68, S69, S70, S71, S72, S73, S74, S75, S76, S77, S78, S79, S80, S81, S82, S83, S84, S85, S86, S87, S88, S89, \
  S90, S91, S92, S93, S94, S95, S96, S97, S98, S99, S100, S101, S102, S103, S104, S105, S106, S107, S108, S109, \
  S110, S111, S112, S113, S114, S115, S116, S117, S118, S119, S120, S121, S122, S123, S124, S125, S126, S127, S128, \
  S129, S130, S131, S132, S133, S134, S135, S136, S137, S138, S139, S140, S141, S142, S143, S144, S145, S146, S147, \
  S148, S149, S150, S151, S152, S153, S154, S155, S156, S157, S158, S159
BOOST_DEFINE_ENUM_CLASS(Sound, MANY_SOUNDS)

class Hidden {
 public:
  int Value() const { return value; }

 private:
  int value = 1;
  // The last group lists private members, so FromJson can set value although the class has no
  // setter.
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
  // An enumeration is written as its number in a field but as its name in a map key: size gives 1,
  // prices gives "Huge".
  EXPECT_EQ(json.ToText(),
            R"({"id":4,"bounce":0.1,"size":1,"path":[[1.0,2.5]],"prices":{"Huge":7},"names":{"-2":"a"},"owner":null,)"
            R"("color":"#ff0000ff","made":"2021-05-03T01:02:03.0000000Z","flags":[true,false]})");
  // The text above covers the empty optional; the round trip covers a filled one.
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
  // Faults are met in the order of the described fields, not of the text: with size and id both
  // wrong, id is named, because it belongs to the base.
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
    // bounce is null or absent in each case, so it has to keep its default.
    EXPECT_EQ(ball.bounce, 0.5f);
  }

  Ball ball;
  JsonReader reader;
  // Without this an unknown name is passed over, as in the first case above.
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
  EXPECT_EQ(EnumName(Sound::S159), "S159");
}
