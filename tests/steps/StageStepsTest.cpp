// Action graphs that take a creature on a train, slow time down and switch objects of the map.
#include "client/common/components/BulletTimeObj.h"
#include "client/entity/trains/TrainStation.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/objects/DynamicObjBase.h"
#include "client/tables/SharedTable.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

// A map with a railway, whose train leaves from station 12. The map's MapResInfo refers to the railway by its
// transform.
struct Railway {
    Train* train;

    Railway() {
        RegisterSceneTypes();
        auto& map = SceneObject::Create("map").AddComponent<MapResInfo>();
        auto& center = SceneObject::Create("railway").AddComponent<TrainsServerCenter>();
        auto& station = SceneObject::Create("station").AddComponent<TrainStation>();
        train = &SceneObject::Create("train", &station.transform()).AddComponent<Train>();
        station.TrainStationID = 12;
        center._trainsStations = {&station};
        map._trainServerCenter = &center.transform();
        MapManager::Instance().SetMapResInfo(&map);
        TableOf<teleportconfig>().CreateData(0);
    }
};
constexpr const char* ride = R"({"OnTrain": {"TrainStationID": 12, "TargetPoint": [40, 0, 40]}})";

TEST(StageStepsTest, EndedRideKeepsTheNextPassengerOnTheTrain) {
    ActingWorld world;
    const Railway railway;
    world.Run(ride, &world.hero);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Running);
    EXPECT_TRUE(railway.train->IsCarrying(world.hero));
    Creature& next = world.Create();
    railway.train->GetOn(next);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    world.runner->Disable();
    EXPECT_EQ(world.hero.GetPosition2D(), Vec2(40, 40));
    EXPECT_TRUE(railway.train->IsCarrying(next));
}

TEST(StageStepsTest, PassengerToAnotherMapWaitsWhereTheRideEnds) {
    ActingWorld world;
    const Railway railway;
    teleportconfig way;
    way.id = 12;
    way.fromSceneid = 1;
    way.toSceneid = 2;
    TableOf<teleportconfig>().Add(way);
    world.Run(ride, &world.hero);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Running);
    world.hero.transform().SetPosition({7, 0, 9});
    railway.train->Arrive();
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    world.runner->Disable();
    EXPECT_EQ(world.hero.GetPosition2D(), Vec2(7, 9));
}

TEST(StageStepsTest, BulletTimeSlowsTheWorldForAWhile) {
    ActingWorld world;
    Time::SetRealTime(100);
    world.Run(R"({"BulletTime": {"ScaleTime": 0.25, "Duration": 0.3}})", &world.hero);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    EXPECT_EQ(Time::scale(), 0.25f);
    Time::SetRealTime(101);
    world.Frame(0.05f);
    EXPECT_EQ(Time::scale(), 1);
}

TEST(StageStepsTest, BulletTimeUsesTheObjectOfTheMap) {
    ActingWorld world;
    auto& clock = SceneObject::Create("BulletTimeTemp").AddComponent<BulletTimeObj>();
    world.Run(R"({"BulletTime": {"ScaleTime": 0.5, "Duration": 0.3}})", &world.hero);
    world.runner->OnUpdate();
    EXPECT_EQ(clock.ScaleTime, 0.5f);
}

TEST(StageStepsTest, MapObjectsAreSwitchedByTheirNumber) {
    ActingWorld world;
    RegisterSceneTypes();
    SceneObject& fireworks = SceneObject::Create("fireworks");
    SceneObject::Create("rocket", &fireworks.transform());
    fireworks.AddComponent<DynamicObjBase>([](DynamicObjBase& made) {
        made._index = 3;
        made._removeTime = 60;
    });
    fireworks.SetActive(false);
    auto run = [&](const char* kind, int index) {
        world.Run(fmt::format(R"({{"{}": {{"objIndex": {}}}}})", kind, index), &world.hero);
        EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
        world.Frame(0.02f);
    };
    run("ActiveTriggeredObj", 0);
    EXPECT_FALSE(fireworks.activeSelf());
    run("ActiveTriggeredObj", 3);
    EXPECT_TRUE(fireworks.activeSelf() && fireworks.transform().childCount() == 1);
    run("DeactiveTriggeredObj", 3);
    EXPECT_EQ(fireworks.transform().childCount(), 0);
}

}  // namespace
}  // namespace client
