// Footprints, dust and fog where a creature walks.
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/groundevents/FootMarks.h"
#include "client/entity/groundevents/GroundEvents.h"
#include "client/entity/groundevents/GroundFog.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/live/MapManager.h"
#include "client/tables/SceneTables.h"
#include "engine/render/RenderTypes.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Records the requested effects without playing them.
struct Effects : IEffectManager {
    std::vector<int> played;
    bool PlayEffect(EffectObject*& effect, int effectID, int, int, LifeTimeType, Priority,
                    const std::string&) override {
        played.push_back(effectID);
        effect = nullptr;
        return false;
    }
};

struct GroundEventsTest : testing::Test {
    EntityTestWorld world;
    std::shared_ptr<Effects> effects = std::make_shared<Effects>();
    std::shared_ptr<IEffectManager> before = std::exchange(EffectSystemLocator::effectManager, effects);
    Creature& hero = world.Create();
    CountedPtr<actor_attr> record = EntityAttribute::Get<actor_attr>();
    MapResInfo* map = nullptr;

    GroundEventsTest() {
        RegisterRenderTypes();
        RegisterSceneTypes();
        hero.SetEntityAttr(record);
        map = &SceneObject::Create("map").AddComponent<MapResInfo>();
        MapManager::Instance().SetMapResInfo(map);
        map->groundEffectAsset = MakeAsset<SceneGroundEffectAsset>();
        map->groundEffectAsset->groundTypeIndexs.assign(64 * 64, 1);
        map->groundEffectAsset->groundTypeIndexs[64 * 3 + 5] = 2;  // Cell (3, 5) has another ground type.
        for (int first : {100, 200}) {
            auto ground = MakeAsset<GroundEffectAsset>();
            ground->runEffects = {first, first + 1};
            map->groundEffectAsset->groundEffects.push_back(ground);
        }
        map->_Ground_RunEffectConfig = {{0, {7, 8}}, {1, {9}}};
    }
    ~GroundEventsTest() { EffectSystemLocator::effectManager = before; }

    std::vector<int> Step(MapEventGroundEffectControllerBase& feet, int index,
                          const IGroundEffectTranslator& translator = EmptyGroundEffectTranslator::empty) {
        feet.ShowFootEffect(index, translator);
        return std::exchange(effects->played, {});
    }
};

TEST_F(GroundEventsTest, FootprintsDependOnTheGroundAndTheCreature) {
    auto& feet = hero.sceneObject().AddComponent<MapEventFootMarkEffectController>();
    hero.transform().SetPosition({1.5f, 0, 1.5f});
    EXPECT_THAT(Step(feet, 0), ElementsAre(100));
    EXPECT_THAT(Step(feet, 5), ElementsAre(100)) << "an index beyond the list must use the first effect";
    hero.transform().SetPosition({3.5f, 0, 5.5f});
    EXPECT_THAT(Step(feet, 1), ElementsAre(201));
    hero.transform().SetPosition({-3.5f, 0, 70});
    EXPECT_THAT(Step(feet, 0), IsEmpty()) << "there must be no footprint outside the grid";
    hero.transform().SetPosition({3.5f, 0, 5.5f});

    auto own = MakeAsset<GroundEffectTranslatorAsset>();
    own->m_EffectID = {{200, 300}};
    own->m_SupportFallbackEffectID = true;
    own->m_FallbackEffectID = 400;
    EXPECT_THAT(Step(feet, 0, *own), ElementsAre(300));
    EXPECT_THAT(Step(feet, 1, *own), ElementsAre(400));

    auto& others = hero.sceneObject().AddComponent<MapEventOtherFootMarkEffectController>();
    EXPECT_THAT(Step(others, 0), IsEmpty());
    record->set_visible_footmark(1);
    EXPECT_THAT(Step(feet, 0), ElementsAre(200));
    record->set_footmark(5);
    EXPECT_THAT(Step(feet, 0), ElementsAre(5));
    EXPECT_THAT(Step(others, 0), ElementsAre(5));
    record->set_visible_footmark(2);
    EXPECT_THAT(Step(feet, 0), IsEmpty());
    record->set_visible_footmark(0);
    feet.isOn = false;
    EXPECT_THAT(Step(feet, 0), IsEmpty());
}

TEST_F(GroundEventsTest, HiddenCreatureLeavesNoFootprints) {
    auto& feet = hero.sceneObject().AddComponent<MapEventFootMarkEffectController>();
    hero.transform().SetPosition({1.5f, 0, 1.5f});
    hero.SetModelVisible(false, HideEntityReasonFlag::Story, false);
    EXPECT_THAT(Step(feet, 0), IsEmpty());
    hero.SetModelVisible(true, HideEntityReasonFlag::Story, false);
    EXPECT_THAT(Step(feet, 0), ElementsAre(100));
    hero.SetRendererLayerVisible(false, HideEntityReasonFlag::Lua);
    EXPECT_THAT(Step(feet, 0), IsEmpty());
}

TEST_F(GroundEventsTest, RunningPlaysTheMapsDustEffect) {
    auto& run = hero.sceneObject().AddComponent<MapEvent_Ground_RunEffectControl>();
    auto step = [&](int index) {
        run.ShowFootEffect(index);
        return std::exchange(effects->played, {});
    };
    EXPECT_THAT(step(1), ElementsAre(8));
    EXPECT_THAT(step(2), IsEmpty());
    EXPECT_FALSE(hero.sceneObject().GetComponent<MapEventGroundEffectControllerBase>())
        << "footsteps must not start the other ground effects";
    DestroyImmediate(map->sceneObject());
    EXPECT_THAT(step(1), IsEmpty());
}

TEST_F(GroundEventsTest, StepSoundDependsOnTheModel) {
    TableOf<scenesoundindexconfig>().CreateData(0);
    scenesoundindexconfig row;
    row.id = 3;
    row.model_sound_map = {{10, 55}, {11, 56}};
    row.default_sound_id = 50;
    TableOf<scenesoundindexconfig>().Add(row);
    using Sound = MapEvent_Ground_EnvirSoundControler;
    EXPECT_EQ(Sound::GetSoundIndex(3, 11), 56);
    EXPECT_EQ(Sound::GetSoundIndex(3, 12), 50);
    EXPECT_EQ(Sound::GetSoundIndex(4, 11), -1);
}

// Takes the ground event from the test, because the map's grid has no events here.
struct Fog : MapEvent_Ground_FogEffectControler {
    int event = 0;
    int GroundEvent(int) const override { return event; }
    BOOST_DESCRIBE_CLASS(Fog, (MapEvent_Ground_FogEffectControler), (), (), ())
};

TEST_F(GroundEventsTest, InterruptedFogFadesBackFromItsCurrentDistance) {
    Register<Fog>("Fog");
    map->_Ground_FogEffectConfig = {{.startDistance = 10, .endDistance = 100},
                                    {.startDistance = 20, .endDistance = 50}};
    auto& fog = hero.sceneObject().AddComponent<Fog>();
    fog.CheckTime = 0.1f;
    const RenderSettings& air = RenderSettings::active();
    auto passed = [&](int event, float seconds) {
        fog.event = event;
        world.Frames(int(seconds * 10 + 0.5f), 0.1f);
        return air.fogStartDistance;
    };
    EXPECT_NEAR(passed(1, 0.5f), 14, 0.1f);
    EXPECT_NEAR(passed(0, 0.1f), 15, 0.1f) << "the fog must turn back from its current distance";
    EXPECT_NEAR(passed(0, 0.3f), 12, 0.1f);
    EXPECT_EQ(passed(0, 1), 10);
    EXPECT_EQ(air.fogEndDistance, 100);
    RenderSettings::Reset();
}

struct Pull : MapEventTrigger {
    int event = 0;
    int GroundEvent(int) const override { return event; }
    BOOST_DESCRIBE_CLASS(Pull, (MapEventTrigger), (), (), ())
};

TEST_F(GroundEventsTest, FogEventMovesTheFogCloserAndBack) {
    Register<Pull>("Pull");
    RenderSettings& air = RenderSettings::active();
    air.fogStartDistance = 30;
    auto& fog = hero.sceneObject().AddComponent<Pull>();
    world.Frames(5, 0.3f);
    EXPECT_EQ(air.fogStartDistance, 30);
    fog.event = 1;
    world.Frames(6, 0.3f);
    EXPECT_EQ(air.fogStartDistance, -70);
    fog.event = 0;
    world.Frames(3, 0.3f);
    EXPECT_EQ(air.fogStartDistance, 30);
    RenderSettings::Reset();
}

}  // namespace
}  // namespace client
