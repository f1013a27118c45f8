/*
 * Covers what lies about in the rooms: pieces of trash that a manager creates, limits, spreads out
 * and saves as a list, and dirt that gathers with time and is wiped away. The manager is put
 * together by hand and serves as its own container, so its pieces are found among its children. A
 * second manager that loads the same list stands for a later visit.
 */
#include "game/creatures/trash/dirt_spawner.h"
#include "game/creatures/trash/trash_manager.h"
#include "tests/unit/room_fixture.h"

namespace {

class TrashTest : public RoomTest {
 protected:
  static TrashManager* AddManager() {
    TrashManager* manager = SceneObject::Create("Trash")->Add<TrashManager>();
    manager->trashContainer = manager->Object();
    // Template names come from the enum, so a new trash type needs a template of the same name.
    for (TrashType type : EnumValues<TrashType>()) manager->trashTemplates.push_back(Template("trash/" + EnumName(type)));
    return manager;
  }
  static std::vector<TrashBehaviour*> Pieces(TrashManager* manager) { return manager->Object()->FindAllInChildren<TrashBehaviour>(); }
};

TEST_F(TrashTest, ATappedPieceIsGoneForGood) {
  TrashManager* manager = AddManager();
  manager->Load("TrashList");
  manager->CreateCoinTrash({1, 2, -3});
  manager->TryCreatePoopTrash({2, 0, 0.9f}, true);
  // Nobody asked for saving: creating a piece writes the list. The coin is type 3, and z stands
  // before y in the text.
  EXPECT_TRUE(SavedData::GetJSON("TrashList").starts_with(R"({"list":[{"x":1.0,"z":-3.0,"y":2.0,"type":3,"coinAmount":1},{"x":2.0,)"));

  // The front piece is the coin, which was made first. It leaves the scene only with the next
  // frames, hence the run before counting.
  Pieces(manager).front()->OnTouch(nullptr);         // as the vacuum cleaner does
  Run(0.1f);
  ASSERT_EQ(Pieces(manager).size(), 1u);

  TrashManager* later = AddManager();
  later->Load("TrashList");
  ASSERT_EQ(Pieces(later).size(), 1u);
  EXPECT_EQ(Pieces(later).front()->type, TrashType::Poop);
  // It was asked for at z 0.9 and is moved to 1.
  EXPECT_NEAR(Pieces(later).front()->Position().z, 1, 1e-5f) << "it never lies further back";
}

TEST_F(TrashTest, TwoFingersOnAPieceGetOneCoin) {
  TrashManager* manager = AddManager();
  manager->CreateCoinTrash({});
  int paid = 0;
  Pieces(manager).front()->OnTrashTaped.Add([&](const TrashData&, const Vec3&) { ++paid; });
  Run(0.1f);
  const Vec2 pixels = camera->ToScreen(Vec3(Pieces(manager).front()->FindInChildren<Collider2D>()->Bounds().Center()));
  // Both touches begin before the next frame, while the piece is still there, so it has to
  // remember by itself that it was already taken.
  for (int finger : {0, 1}) Touches::Feed(finger, pixels, TouchPhase::Began);
  Run(0.1f);
  EXPECT_EQ(paid, 1);
}

TEST_F(TrashTest, ThirtyPiecesAreEnough) {
  TrashManager* manager = AddManager();
  manager->Load("TrashList");
  manager->SpawnRandomTrash(100);
  EXPECT_EQ(Pieces(manager).size(), 30u);
  for (TrashBehaviour* piece : Pieces(manager)) EXPECT_NE(piece->type, TrashType::Coin);
  // The last argument overrides the limit: false is refused at 30 pieces, true makes the 31st.
  EXPECT_FALSE(manager->TryCreatePoopTrash({}, false));
  EXPECT_EQ(Pieces(manager).size(), 30u);
  EXPECT_TRUE(manager->TryCreatePoopTrash({}, true)) << "it has to come out";
  EXPECT_EQ(Pieces(manager).size(), 31u);
}

TEST_F(TrashTest, NoPieceHidesAnother) {
  TrashManager* manager = AddManager();
  manager->Load("TrashList");
  // All four are wanted at the same spot. Sorted by x, each neighbour has to be more than 0.7
  // away.
  for (int i = 0; i < 4; ++i) manager->TryCreatePoopTrash({}, true);
  std::vector<float> places;
  for (TrashBehaviour* piece : Pieces(manager)) places.push_back(piece->Position().x);
  std::sort(places.begin(), places.end());
  for (size_t i = 1; i < places.size(); ++i) EXPECT_GT(places[i] - places[i - 1], 0.7f) << i;
}

TEST_F(TrashTest, NoPieceLiesUnderAToy) {
  SceneObject* toy = SceneObject::Create("Toy");
  // The box reaches from -2 to 2 in x and, with its centre raised by 0.5, from -0.5 to 1.5 in y.
  // The middle, where the two pieces below are wanted, is well inside.
  toy->Add<Collider2D>()->size = {4, 2};
  toy->Find<Collider2D>()->center = {0, 0.5f};
  TrashManager* manager = AddManager();
  manager->Load("TrashList");
  manager->SpawnRandomTrash(6);
  for (int i = 0; i < 2; ++i) manager->TryCreatePoopTrash({}, true);       // by who stands at the middle of it
  EXPECT_EQ(Pieces(manager).size(), 8u);
  for (TrashBehaviour* piece : Pieces(manager))
    EXPECT_FALSE(toy->Find<Collider2D>()->Bounds().Contains(piece->Position().XY())) << piece->Position().x << ' ' << piece->Position().y;
}

TEST_F(TrashTest, DamagedListsLoseNoMoreThanTheyMust) {
  struct {
    const char* saved;
    // A list that breaks off yields nothing, even if a piece had begun. An unknown type such as 77
    // costs only its own entry, and the one after it is kept.
    size_t pieces;
  } cases[] = {{"", 0}, {R"({"list":[{"x":1)", 0}, {R"({"list":[{"x":1,"z":0,"y":0,"type":77,"coinAmount":1},{"x":2,"z":0,"y":0,"type":1,"coinAmount":1}]})", 1}};
  for (const auto& list : cases) {
    SCOPED_TRACE(list.saved);
    SavedData::SetJSON("TrashListSecondRoom", list.saved);
    TrashManager* manager = AddManager();
    manager->Load("TrashListSecondRoom");
    EXPECT_EQ(Pieces(manager).size(), list.pieces);
  }
}

TEST_F(TrashTest, DirtGathersWithinHalfAMinute) {
  // One piece comes every two seconds, counted in whole pieces: 29 seconds give 14 and 30 give 15,
  // which is also the most. A clock that was set back gives none.
  for (auto [away, pieces] : {std::pair{-5.0, 0}, {1.0, 0}, {3.0, 1}, {29.0, 14}, {30.0, 15}, {1e9, 15}}) EXPECT_EQ(DirtSpawner::CountAfter(away), pieces) << away;
}

TEST_F(TrashTest, DirtIsWipedAwayByATap) {
  for (const char* dirt : {"trash/PawPrint", "trash/Leaf"}) {
    SceneObject* piece = Template(dirt).Instantiate();
    Run(0.1f);
    Press({});
    Run(0.1f);
    Lift({});
    Run(0.1f);
    EXPECT_FALSE(piece->FindInChildren<TrashBehaviour>()) << dirt;
  }
}

}  // namespace
