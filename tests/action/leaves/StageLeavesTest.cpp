// Graphs that take the creature on a ride.
#include "client/entity/trains/TrainStation.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/live/MapManager.h"
#include "tests/action/ActingWorld.h"

namespace client {
namespace {

TEST(StageLeavesTest, WhoLosesHisSeatLeavesTheNextRiderAlone) {
    ActingWorld world;
    RegisterSceneTypes();
    auto& map = SceneObject::Create("map").AddComponent<MapResInfo>();
    auto& center = map.sceneObject().AddComponent<TrainsServerCenter>();
    auto& station = map.sceneObject().AddComponent<TrainStation>();
    auto& train = SceneObject::Create("train", &map.transform()).AddComponent<Train>();
    station.TrainStationID = 12;
    center._trainsStations = {&station};
    map._trainServerCenter = &center;
    MapManager::Instance().SetMapResInfo(&map);

    world.Run(R"({"OnTrain": {"TrainStationID": 12, "TargetPoint": [40, 0, 40]}})", &world.hero);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Running);
    EXPECT_TRUE(train.IsCarrying(world.hero));
    Creature& next = world.Create();
    train.GetOn(next);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    world.runner->Disable();
    EXPECT_EQ(world.hero.GetPosition2D(), Vec2(40, 40));
    EXPECT_TRUE(train.IsCarrying(next));
}

}  // namespace
}  // namespace client
