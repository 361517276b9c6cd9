#include "client/common/components/LifetimeComponents.h"
#include "client/effects/flight/EffectMoveLineRenderer.h"
#include "client/effects/flight/EffectMoves.h"
#include "client/effects/play/EffectUtils.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

// A creature to shoot at.
struct Target : IGameEntityPtr, ICachedTransform, IWeakPtr {
    Transform& node = SceneObject::Create("target").transform();
    bool alive = true, solid = true;
    float radius = 0.5f;
    Vec3 localHitMassCenter() const override { return {0, 1, 0}; }
    Vec3 hitMassCenter() const override { return node.position() + localHitMassCenter(); }
    bool hasEntityCollider3D() const override { return solid; }
    int64_t handle() const override { return 1; }
    int64_t entityID() const override { return 1; }
    int effectLODLevel() const override { return 0; }
    bool isEnableCollideEffect() const override { return true; }
    bool IsInHitMassRadius(const Vec3& pos) const override { return Distance(pos, hitMassCenter()) < radius; }
    bool canPlayHitEffectFromCaster() const override { return true; }
    Transform* cameraFollowTarget() const override { return &node; }
    Transform* cachedTransform() const override { return alive ? &node : nullptr; }
    void Clean() override { alive = false; }
    bool IsVaild() const override { return alive; }
};

struct FlightTest : testing::Test {
    // Declared first, because effects that end with the world still add their callbacks to this list.
    std::vector<std::string> heard;
    EffectWorld world;
    std::shared_ptr<Target> wolf = std::make_shared<Target>();
    int picture = 1;

    FlightTest() {
        Register<BoltRenderer>("engine.BoltRenderer");
        world.AddEffect(1, world.AddTemplate<ParticleSystemLoopController>("arrow"));
        wolf->node.SetPosition({0, 0, 10});
    }
    ~FlightTest() { EffectBallisticsManager::Release(); }

    void Name(const std::string& name, const EffectBallisticsConfig& config) {
        EffectBallisticsManager::Instance().Add(name, config.Save());
    }
    static EffectBallisticsConfig Path(std::vector<EffectBallisticsPoint> points, float trace = 0) {
        EffectBallisticsConfig config;
        config.Paths = {{.Points = std::move(points), .PathType = 1, .TraceT = trace}};
        return config;
    }
    EffectMoveBase* Shoot(const std::string& name, std::shared_ptr<IGameEntityPtr> at, float speed = 10) {
        EffectObject* effect = world.Play(picture, LifeTimeType::Loop);
        EffectMoveBase* move =
            EffectMoveCreator::Create(*effect, name, {0, 1, 0}, {0, 1, 10}, nullptr, at, 0, 1, speed);
        if (!move) return nullptr;
        move->onCollision = [this](const Vec3& where) { heard.push_back(fmt::format("hit {:.0f}", where.z)); };
        move->onTimeout = [this](const Vec3& where) { heard.push_back(fmt::format("gone {:.0f}", where.z)); };
        move->Run();
        return move;
    }
    std::vector<std::string> After(float seconds) {
        world.Frames(int(seconds / 0.02f) + 1, 0.02f);
        return std::exchange(heard, {});
    }
};

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(FlightTest, FlightPathsSurviveSavingAndLoading) {
    EffectBallisticsConfig config;
    config.Paths = {{.Points = {{{1, 2, 3}, 0.5f}, {}}}, {.Points = {{}, {}, {}}, .EaseFunc = 5, .IsRotated = false}};
    config.PathType = ePathType::Link;
    config.ExtraFlag = 9;
    const Bytes bytes = config.Save();
    EXPECT_EQ(bytes.size(), 179u);
    const EffectBallisticsConfig read = EffectBallisticsConfig::Load(bytes);
    EXPECT_EQ(read.Paths[0].Points[0].offset, Vec3(1, 2, 3));
    EXPECT_EQ(read.Paths[1].EaseFunc, 5);
    EXPECT_TRUE(read.addMassYOffsetToSrc() && read.addPosOffsetToDst() && !read.addMassYOffsetToDst());
    for (size_t cut : {size_t(3), size_t(40), bytes.size() - 1})
        EXPECT_ANY_THROW(EffectBallisticsConfig::Load(std::span(bytes).first(cut))) << cut;
    Bytes huge(8, 0x7f);
    EXPECT_ANY_THROW(EffectBallisticsConfig::Load(huge));
}

TEST_F(FlightTest, FlightEndsAtItsDestinationOrAtTheCreature) {
    Name("arrow", Path({{}, {}}));
    Shoot("arrow", nullptr);
    EXPECT_THAT(After(0.9f), IsEmpty());
    EXPECT_THAT(After(0.2f), ElementsAre("gone 10"));
    Shoot("arrow", wolf);
    After(0.3f);
    wolf->node.SetPosition({0, 0, 16});  // The creature runs away and the arrow follows.
    EXPECT_THAT(After(0.8f), IsEmpty());
    EXPECT_THAT(After(0.8f), ElementsAre("hit 16"));
}

TEST_F(FlightTest, HomingFlightNeverStandsStill) {
    Name("arrow", Path({{}, {}}));
    const Transform& arrow = Shoot("arrow", wolf)->transform();
    for (int i = 0; i < 40; ++i) {
        const Vec3 before = arrow.position();
        world.Frame(0.02f);
        ASSERT_NEAR(Distance(arrow.position(), before), 0.2f, 0.01f) << i;
    }
}

TEST_F(FlightTest, FlightEndsWhereARemovedCreatureWas) {
    Name("arrow", Path({{}, {}}));
    Shoot("arrow", wolf);
    After(0.7f);
    wolf->Clean();
    EXPECT_THAT(After(0.5f), ElementsAre("hit 9"));
}

TEST_F(FlightTest, CallbackIsCalledWhenAnEffectEndsInFlight) {
    Name("arrow", Path({{}, {}}));
    for (const char* end : {"leaves", "is taken off its way", "was stopped before"}) {
        EffectMoveBase* flight = Shoot("arrow", wolf);
        auto* arrow = flight->GetComponent<EffectObject>();
        EXPECT_THAT(After(0.3f), IsEmpty());
        if (end[0] == 'w') flight->Stop();
        end[0] == 'i' ? arrow->DetachMovement() : world.effects->StopEffect(arrow->Handle());
        EXPECT_THAT(After(0.02f), ElementsAre("gone 3")) << end;
        EXPECT_THAT(After(2), IsEmpty()) << "the callback must be called only once";
    }
}

TEST_F(FlightTest, EffectHiddenInFlightStillArrives) {
    Name("arrow", Path({{}, {}}));
    for (const bool homes : {false, true}) {
        auto* arrow = Shoot("arrow", homes ? wolf : nullptr)->GetComponent<EffectObject>();
        EXPECT_THAT(After(0.3f), IsEmpty());
        arrow->SetVisible(false);
        After(0.1f);
        arrow->SetVisible(true);
        EXPECT_THAT(After(2), ElementsAre(homes ? "hit 10" : "gone 10"));
    }
}

TEST_F(FlightTest, ExtremeSpeedsAndSizesStillArrive) {
    Name("arrow", Path({{}, {}}));
    for (float speed : {0.0f, -3.0f, std::numeric_limits<float>::quiet_NaN()}) {
        Shoot("arrow", nullptr, speed);
        EXPECT_THAT(After(0.02f), ElementsAre("gone 10")) << speed;
    }
    wolf->radius = 0;
    Shoot("arrow", wolf);
    EXPECT_THAT(After(1.5f), ElementsAre("hit 10")) << "must hit a creature with a radius of 0";
    EXPECT_FALSE(Shoot("nothing", wolf));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unable to find EffectBallisticsConfig nothing"));
    EffectBallisticsManager::Instance().Add("arrow", EffectBallisticsConfig().Save());
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("two flights are named \"arrow\"")));
}

TEST_F(FlightTest, FollowingEffectTrailsBehindAndEndsWithItsCreature) {
    EffectBallisticsConfig config = Path({{{0, 2, -1}}});
    config.PathType = ePathType::Attach;
    config.ZMaxLength = 0.2f;
    Name("halo", config);
    wolf->node.SetRotation(Quat::LookRotation(Vec3::right));
    EffectMoveBase* halo = Shoot("halo", wolf);
    EXPECT_EQ(halo->transform().position(), Vec3(-1, 2, 10)) << "must be behind the creature from the start";
    EXPECT_EQ(halo->transform().rotation(), wolf->node.rotation());
    wolf->node.SetPosition({0, 0, 12});
    After(0.02f);
    EXPECT_LT(halo->transform().position().z, 11);
    After(2);
    EXPECT_NEAR(halo->transform().position().z, 12, 0.1f);
    wolf->Clean();
    EXPECT_THAT(After(0.1f), ElementsAre("gone 12"));
    EXPECT_THAT(After(0.1f), IsEmpty());
}

TEST_F(FlightTest, EffectThatTurnsLateFirstFacesTheSameWayAsItsCreature) {
    EffectBallisticsConfig config = Path({{}});
    config.PathType = ePathType::Attach;
    config.ZMinLength = 90;  // degrees per second
    Name("aura", config);
    wolf->node.SetRotation(Quat::Euler(0, 90, 0));
    const Transform& aura = Shoot("aura", wolf)->transform();
    EXPECT_NEAR(aura.eulerAngles().y, 90, 0.1f);
    wolf->node.SetRotation(Quat::Euler(0, 180, 0));
    world.Frame(0.5f);
    EXPECT_NEAR(aura.eulerAngles().y, 135, 0.1f);
}

TEST_F(FlightTest, EffectMovesInOnlyOneWayAtATime) {
    Name("orbit", Path({{}}));
    EffectObject* halo = world.Play(picture, LifeTimeType::Loop);
    for (const char* flight : {"", "orbit"}) EffectUtils::AttachEffectFollowParent(*halo, flight, 0, wolf->node, wolf);
    halo->DestroyEffect();
    ASSERT_EQ(world.Play(picture, LifeTimeType::Loop), halo) << "expected the object to be reused";
    After(0.1f);
    EXPECT_EQ(halo->transform().position(), Vec3::zero) << "it must not follow the creature of its last use";
}

TEST_F(FlightTest, BeamsFollowBothOfTheirEnds) {
    EffectBallisticsConfig config = Path({{}, {}});
    config.PathType = ePathType::LinkSrcOnly;
    config.ExtraFlag = 1;
    Name("beam", config);
    picture = 2;
    world.AddEffect(2, world.AddTemplate<ParticleSystemLoopController>("beam", [&](ParticleSystemLoopController& made) {
        made.sceneObject().AddComponent<BoltRenderer>();
    }));
    EffectMoveBase* beam = Shoot("beam", wolf);
    After(0.1f);
    auto* line = beam->sceneObject().GetComponentInChildren<BoltRenderer>();
    ASSERT_TRUE(line);
    wolf->node.SetPosition({5, 0, 10});
    After(0.02f);
    EXPECT_EQ(line->positions().front(), Vec3(0, 2, 0))
        << "the caster's end must be raised to the height of the target's centre";
    EXPECT_EQ(line->positions().back(), Vec3(5, 0, 10));
    wolf->Clean();
    EXPECT_THAT(After(0.02f), ElementsAre("gone 0"));
    for (int index : {-1, 1})
        EXPECT_FALSE(EffectMoveCreator::Create(*world.Play(picture, LifeTimeType::Loop), "beam", {}, {}, nullptr,
                                               nullptr, index, 2, 1))
            << "the flight has only one path";
}

TEST_F(FlightTest, BeamWithoutABoltEndsWithItsCreature) {
    EffectBallisticsConfig config = Path({{}, {}});
    config.PathType = ePathType::Link;
    Name("beam", config);
    Shoot("beam", wolf);
    EXPECT_THAT(After(0.5f), IsEmpty());
    wolf->Clean();
    EXPECT_THAT(After(0.1f), ElementsAre("gone 0"));
}

TEST_F(FlightTest, ThrownObjectLandsAtItsTarget) {
    ParabolicBase& stone = SceneObject::Create("stone").AddComponent<ParabolicBase>();
    stone.pointA = &SceneObject::Create("a").transform();
    stone.pointB = &wolf->node;
    stone.time = 1;
    world.Frames(5);
    EXPECT_EQ(stone.transform().position(), Vec3::zero) << "must not move before it is thrown";
    stone.Fire();
    world.Frames(50, 0.02f);
    EXPECT_NEAR(stone.transform().position().z, 10, 0.01f);
    EXPECT_NEAR(stone.transform().position().y, 0, 0.3f);
}

}  // namespace
}  // namespace client
