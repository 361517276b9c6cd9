// Shows the casts and hits that the server reports.
#include "client/app/MMORPGEffectWorld.h"
#include "client/effects/flight/EffectBallistics.h"
#include "client/entity/casts/SkillDefine.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"
#include "client/entity/casts/skillJsonConfig.h"
#include "client/hud/IHUDTextCanvas.h"
#include "tests/entity/SkillWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Texts : Component, IHUDTextCanvas {
    std::vector<std::string> shown;
    void SpawnSpriteText(int which, const Vec3&, const std::string& text, const Vec3&, int) override {
        shown.push_back(fmt::format("{} {}", which, text));
    }
    BOOST_DESCRIBE_CLASS(Texts, (Component), (), (), ())
};

struct PlaybackTest : testing::Test {
    SkillWorld world;
    Fighter& hero = *world.fighter;
    Creature& wolf = world.Wolf({38, 0, 32});

    PlaybackTest() {
        world.AddEffect(1, world.AddTemplate<ParticleSystemLoopController>("slash"));
        world.AddEffect(2, world.AddTemplate<ParticleSystemLoopController>("wound"));
    }
    // Counts the effects with this id.
    int Count(int id) const {
        int count = 0;
        for (int handle = 1; handle < 200; ++handle)
            if (EffectObjectBase* effect = world.effects->FindEffect(handle))
                count += effect->effectInfo && effect->effectInfo->id == id;
        return count;
    }
    void TellCast(int skill, const std::vector<int64_t>& targets, int caster = 77) {
        world.Tell(9, [&](NetPacket& packet) {
            packet.WriteInt(skill);
            packet.WriteInt(skill);
            packet.WriteInt64(caster);
            packet.WriteUShort(90);
            packet.WriteInt(3800);
            packet.WriteInt(3200);
            packet.WriteInt(int(targets.size()));
            for (int64_t target : targets) packet.WriteInt64(target);
        });
    }
};

TEST_F(PlaybackTest, ProjectileHitEffectPlaysOnArrival) {
    world.Skill(7, [](skillconfig&, skillaction& action) {
        action.rangeCenter = skillaction::selfPosition;
        action.effid = {1};
        action.hiteff = {2};
        action.flySpeed = 2000;
    });
    TellCast(7, {wolf.handle(), 4711});
    world.Frames(2, 0.05f);
    EXPECT_EQ(Count(1), 1);
    EXPECT_EQ(Count(2), 0);
    world.Frames(6, 0.05f);
    EXPECT_EQ(Count(2), 1);
}

TEST_F(PlaybackTest, OtherHitsAreShownIfOneCannotBe) {
    Creature& hare = world.Wolf({36, 0, 32});
    for (const int effect : {1, 99}) {  // The second effect doesn't exist.
        world.Skill(effect, [&](skillconfig&, skillaction& action) {
            action.rangeCenter = skillaction::selfPosition;
            action.effid = {effect};
            action.hiteff = {2};
            action.flySpeed = 2000;
        });
        const int before = Count(2);
        TellCast(effect, {hare.handle(), wolf.handle()});
        world.Frames(2, 0.05f);
        if (effect == 1) world.Remove(hare);
        world.Frames(16, 0.05f);
        EXPECT_GT(Count(2), before) << effect;
        world.TakeComplaints();
    }
}

TEST_F(PlaybackTest, UnsupportedWarningAreaIsReportedByItsName) {
    world.Skill(7, [](skillconfig&, skillaction& action) {
        action.awareArea = true;
        action.alarmRegion = {skillaction::selfPosition, 500, skillaction::circle, 300};
    });
    TellCast(7, {wolf.handle()});
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("Recv_EntityCastSkill_ActionResult not supported alarm type = selfPosition"));
}

TEST_F(PlaybackTest, HitEffectRepeatsForEachDelay) {
    world.Skill(7, [](skillconfig& skill, skillaction& action) {
        skill.delayTime = {{0, 200}, {0, 600}};
        action.hiteff = {2};
    });
    TellCast(7, {wolf.handle()});
    world.Frames(3, 0.05f);
    EXPECT_EQ(Count(2), 0);
    world.Frames(4, 0.05f);
    EXPECT_EQ(Count(2), 1);
    world.Frames(8, 0.05f);
    EXPECT_EQ(Count(2), 2);
}

TEST_F(PlaybackTest, NothingIsShownWithoutVisibleCasterOrTarget) {
    world.Skill(7, [](skillconfig& skill, skillaction& action) {
        action.effid = {1};
        skill.runActionWhenNoTarget = 1;
    });
    TellCast(7, {4711});    // The target doesn't exist.
    TellCast(7, {}, 4711);  // The caster doesn't exist.
    world.Skill(8, [](skillconfig&, skillaction& action) {
        action.delayType = 1;
        action.effid = {1};
    });
    TellCast(8, {wolf.handle()});  // The start of the cast has shown the effect already.
    world.Frames(4, 0.05f);
    EXPECT_EQ(Count(1), 0);
    EXPECT_THROW(TellCast(9, {}), KeyNotFound);
    EXPECT_THROW(world.Tell(9,
                            [](NetPacket& packet) {
                                for (int i = 0; i < 8; ++i) packet.WriteInt(std::numeric_limits<int>::max());
                            }),
                 FormatError);
}

TEST_F(PlaybackTest, ProjectileShowsItsArrivalEffectAtTheTarget) {
    EffectSystemLocator::world = std::make_shared<MMORPGEffectWorld>();
    EffectBallisticsConfig arrow;
    arrow.Paths.emplace_back();
    EffectBallisticsManager::Instance().Add("arrow", arrow.Save());
    world.Skill(7, [](skillconfig&, skillaction& action) {
        action.effid = {1};
        action.effid_arrive = {2};
        action.ballistics = {"arrow"};
        action.flySpeed = 2000;
        action.rangeCenter = skillaction::position;
        action.ballistics_count = 3;
        action.ballistics_arrive_count = 1;
    });
    world.Tell(14, [&](NetPacket& packet) {
        packet.WriteInt64(hero.handle());
        for (int value : {7, 7, 3800, 3200}) packet.WriteInt(value);
        packet.WriteUShort(90);
    });
    world.Frames(2, 0.05f);
    EXPECT_EQ(Count(1), 3);
    world.Frames(7, 0.05f);
    EXPECT_EQ(Count(2), 1);
}

// A world whose ground is two metres high.
struct Stage : EntityLookup {
    bool DetectGroundHeight(float, float, float& y) override {
        y = 2;
        return true;
    }
    BOOST_DESCRIBE_CLASS(Stage, (EntityLookup), (), (), ())
};

TEST_F(PlaybackTest, HitEffectLiesOnTheGroundOfItsWorldOrFacesTheCaster) {
    Register<Stage>("Stage");
    wolf.SetEntityWorld(&SceneObject::Create("stage").AddComponent<Stage>());
    for (const int placement : {1, 3}) {
        skillaction action;
        action.hiteff = {placement, 2};
        SkillEffectActionPlayer::PlayHitEffectAndHitReactionImmediate_Impl(wolf, action, {38, 5, 32},
                                                                           hero.creaturePtr());
        world.Frame(0.2f);  // a creature shows few hits at a time
    }
    std::vector<const Transform*> hits;
    for (int handle = 1; handle < 200; ++handle)
        if (const EffectObjectBase* hit = world.effects->FindEffect(handle)) hits.push_back(&hit->transform());
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0]->position(), Vec3(38, 2, 32));
    EXPECT_LT(hits[1]->forward().x, -0.9f) << "it faces the caster";
}

TEST_F(PlaybackTest, DamageAndHealingAreShownAsText) {
    Register<Texts>("Texts");
    Texts& canvas = SceneObject::Create("texts").AddComponent<Texts>();
    IHUDTextCanvas::SetInstance(&canvas);
    auto text = [](const char* json) { return Strong(new TextAsset(Bytes(json, json + strlen(json)))); };
    SkillDefine::SetSkillTextInfo(4, 8, Vec3::one);  // Scripts may set this before the configuration is loaded.
    SceneObject::Create("config").AddComponent<skillJsonConfig>([&](skillJsonConfig& config) {
        config.SkillDamageConfigDataAsset =
            text(R"({"20": [{"numVal": 1, "opCode": 0, "retNumber": 5, "retString": "!"},
                                                            {"opCode": 6, "retNumber": 6}],
                                                     "-20": [{"opCode": 4, "numVal": 5, "retNumber": 7}]})");
        config.m_SkillTextInfoTextAsset =
            text(R"({"skillTextParamPrefabIndex": {"3": {"prefabIndex": 9, "retString": "miss"}}})");
    });
    auto blow = [&](const Creature& from, const Creature& to, int64_t value, int flags) {
        SkillControl::Recv_SkillDamage(from.handle(), to.handle(), value, flags, 0);
        return std::exchange(canvas.shown, {});
    };
    EXPECT_THAT(blow(hero, wolf, -12, 3), ElementsAre("5 !12"));
    EXPECT_THAT(blow(hero, wolf, -12, 2), ElementsAre("6 12"));
    EXPECT_THAT(blow(hero, wolf, 0, 0), ElementsAre("6 0"));
    EXPECT_THAT(blow(hero, wolf, std::numeric_limits<int64_t>::min(), 2), ElementsAre("6 9223372036854775808"));
    EXPECT_THAT(blow(wolf, hero, -3, 3), ElementsAre("7 3"));
    EXPECT_EQ(hero.CurrentTarget(), &wolf);
    EXPECT_THAT(blow(wolf, hero, -3, 8), IsEmpty());
    EXPECT_THAT(blow(hero, hero, 30, 0), ElementsAre("2 回+30"));
    EXPECT_THAT(blow(hero, wolf, 30, 0), IsEmpty());
    EntityQualityConfigAsset& quality = *world.config->entityQualityConfigAsset;
    quality.m_HUDDistance2CameraCurve = quality.m_HUDDistance2PlayerCurve = AnimationCurve::Linear(0, 1, 1, 0);
    for (int text : {3, 4}) SkillControl::Recv_SkillText(wolf.handle(), text, 0, 0);
    EXPECT_THAT(std::exchange(canvas.shown, {}), ElementsAre("9 miss", "8 "));
    wolf.distance2CameraSQ = wolf.distance2PlayerSQ = 55 * 55;
    SkillControl::Recv_SkillText(wolf.handle(), 3, 0, 0);
    EXPECT_THAT(canvas.shown, IsEmpty()) << "at this distance, the creature's name isn't shown either";
    SkillDefine::Initialize();
    IHUDTextCanvas::SetInstance(nullptr);
}

}  // namespace
}  // namespace client
