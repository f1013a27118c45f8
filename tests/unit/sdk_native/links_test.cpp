/*
 * Follows a deep link from the device to a method of a controller. The Links fixture writes a link
 * table and a scene holding a Basket and a DeepLinkingManager; the manager checks an arriving link
 * against the table, and Basket turns its parameters into typed arguments and notes them in heard.
 * An empty heard therefore means that the link was refused.
 */
#include "engine/device/device.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "sdk/native/deep_linking_manager.h"
#include "tests/unit/sdk_online/kit_fixture.h"

BOOST_DEFINE_ENUM_CLASS(Fruit, Apple, Pear)

class Basket : public DeepLinkController {
 public:
  Basket() : DeepLinkController("wobblets", "basket") {
    // The names stand in the order of Fill's parameters; a link's values are matched by name, so
    // their order in the link is free.
    Route("fill", &Basket::Fill, {"fruit", "counts", "note", "isFull"});
    Route("hidden", &Basket::Hidden, {});
  }
  void Fill(Fruit fruit, const std::vector<int>& counts, const std::string& note, bool isFull) {
    heard = Text(EnumName(fruit), ' ', ToJson(counts).ToText(), ' ', note, ' ', isFull);
  }
  void Hidden() { heard = "hidden"; }
  std::string heard;
  BOOST_DESCRIBE_CLASS(Basket, (DeepLinkController), (), (), ())
};

struct Links : KitTest {
  Links() {
    Files::SetContentFolder(folder.path);
    // "hidden" is switched off for android and on for ios alone, so a link to it must do nothing
    // here.
    Files::Write(folder.path + "/resources/Links.json", R"({"platform_deep_link_data": [
      {"enabled": true, "platform": "android", "deep_links": [{"enabled": true, "scheme": "wobblets", "authority": "basket", "route": "/fill/"},
                                                             {"enabled": false, "scheme": "wobblets", "authority": "basket", "route": "hidden"}]},
      {"enabled": true, "platform": "ios", "deep_links": [{"enabled": true, "scheme": "wobblets", "authority": "basket", "route": "hidden"}]}]})");
    Files::Write(folder.path + "/scenes/First.json", R"({"objects": [{"name": "Links", "components": [
      {"class": "Basket"}, {"class": "DeepLinkingManager", "deep_link_config": "Links", "controllers": ["."]}]}]})");
    ClassRegistry::Add<Basket, DeepLinkingManager>();
  }
  ~Links() override {
    Device::SetLaunchLink("");
    Assets::Clear();
  }
  std::string After(const std::string& link) {
    auto* basket = FindComponent<Basket>();
    basket->heard.clear();
    Device::ReceiveLink(link);
    return basket->heard;
  }
};

TEST_F(Links, ReachTheirOperation) {
  Device::SetLinkReceiver(nullptr);              // it comes before anybody listens
  Device::ReceiveLink("wobblets://basket/fill?fruit=Pear&counts=1;2;3&note=a%20%26%20b&isFull=true");
  SceneLoader::Load("First");
  Frame();
  EXPECT_EQ(FindComponent<Basket>()->heard, "Pear [1,2,3] a & b true");

  // Missing parameters become the first fruit, an empty list, an empty note and false; the two
  // spaces surround the empty note.
  EXPECT_EQ(After("wobblets://basket/fill/"), "Apple []  false");
  // Case in scheme and authority doesn't count, 1 picks the second fruit, the unreadable count is
  // dropped and the part after # is ignored.
  EXPECT_EQ(After("WOBBLETS://Basket/fill/?fruit=1&counts=x#end"), "Pear []  false");
  // Refused in turn: a repeated parameter, a disabled route, an unknown route, a foreign scheme, a
  // foreign authority, missing slashes, a bare scheme and an empty link.
  for (const char* link : {"wobblets://basket/fill?note=a&note=b", "wobblets://basket/hidden", "wobblets://basket/other", "other://basket/fill",
                           "wobblets://other/fill", "wobblets:basket/fill", "wobblets://", ""})
    EXPECT_EQ(After(link), "") << link;

  // The first scene comes again: its copy goes away and leaves the links alone.
  SceneLoader::Load("First");
  Frame();
  EXPECT_EQ(FindComponents<DeepLinkingManager>().size(), 1u);
  EXPECT_EQ(After("wobblets://basket/fill?fruit=Pear"), "Pear []  false");
}
