// Physics of dynamic bones: chains such as hair and tails that swing with their model.
#include "client/actor/ActorTypes.h"
#include "client/actor/bones/DynamicBoneForce.h"
#include "client/actor/bones/DynamicBoneInclusion.h"
#include "client/actor/bones/DynamicBoneJobRuntimeBrisk.h"
#include "engine/math/Random.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct BonesTest : testing::Test {
    TestWorld world;
    SceneObject& model = SceneObject::Create("Model");
    std::vector<Transform*> tail = Hang(model.transform(), "Tail", 5);

    BonesTest() { RegisterActorTypes(); }
    ~BonesTest() { DynamicBoneRuntimeConfig::enableUpdateGlobal = true; }

    // Creates a chain of bones, each one metre below the previous one.
    static std::vector<Transform*> Hang(Transform& from, const std::string& name, int count) {
        std::vector<Transform*> bones;
        for (int i = 0; i < count; ++i) {
            SceneObject& bone = SceneObject::Create(name + std::to_string(i), i ? bones.back() : &from);
            bone.transform().SetLocalPosition({0, i ? -1.0f : 0, 0});
            bones.push_back(&bone.transform());
        }
        return bones;
    }
    DynamicBone& Swing(const std::function<void(DynamicBone&)>& change = [](DynamicBone&) {}) {
        return model.AddComponent<DynamicBone>([&](DynamicBone& made) {
            made.m_Root = tail[0];
            made.m_Stiffness = made.m_Elasticity = 0.01f;
            change(made);
            made.SetupParticles();
        });
    }
    void ExpectWhole(const std::string& when) const {
        for (size_t i = 1; i < tail.size(); ++i)
            EXPECT_NEAR(Distance(tail[i]->position(), tail[i - 1]->position()), 1, 2e-3f) << when << ", bone " << i;
    }
    Vec3 Tip() const { return tail.back()->position(); }
};

TEST_F(BonesTest, BonesTrailBehindAndComeToRest) {
    Swing();
    world.Frame(0.02f);
    EXPECT_EQ(Tip(), Vec3(0, -4, 0));
    for (int i = 0; i < 20; ++i) {
        model.transform().Translate({0.2f, 0, 0});
        world.Frame(0.02f);
        ExpectWhole("walking");
    }
    EXPECT_LT(Tip().x, 3) << "the tip must lag behind the model";
    EXPECT_GT(Tip().y, -3.9f);
    world.Frames(600, 0.02f);
    EXPECT_LT(Distance(Tip(), {4, -4, 0}), 0.02f);

    model.transform().Translate({1, 0, 0});
    world.Frame(0.001f);
    EXPECT_NEAR(Tip().x, 5, 0.1f) << "between two simulation steps the bones must follow the model";
}

TEST_F(BonesTest, GravityBendsBonesOnlyWhenTheirRootIsTurned) {
    Swing([](DynamicBone& bones) { bones.m_Gravity = {0, -0.01f, 0}; });
    world.Frames(100, 0.02f);
    EXPECT_LT(Distance(Tip(), {0, -4, 0}), 1e-3f);
    model.transform().SetEulerAngles({0, 0, 90});  // The tail is held sideways and sinks.
    world.Frames(300, 0.02f);
    EXPECT_LT(Tip().y, -1);
    ExpectWhole("held to the side");
}

TEST_F(BonesTest, BonesWithBranchesKeepTheirRotation) {
    Transform& charm = SceneObject::Create("Charm", tail[2]).transform();
    charm.SetLocalPosition({0.5f, 0, 0});
    Swing([&](DynamicBone& bones) {
        bones.m_Force = {0.02f, 0, 0};
        bones.m_Exclusions = {&charm};
    });
    world.Frames(100, 0.02f);
    EXPECT_GT(Tip().x, 0.5f);
    EXPECT_EQ(tail[2]->localRotation(), Quat::identity);
    EXPECT_EQ(charm.localPosition(), Vec3(0.5f, 0, 0));
    EXPECT_FALSE(tail[1]->localRotation() == Quat::identity && tail[0]->localRotation() == Quat::identity);
    ExpectWhole("in the wind");
}

TEST_F(BonesTest, BonesStayOutsideColliders) {
    auto& ball = SceneObject::Create("Ball").AddComponent<DynamicBoneCollider>();
    ball.m_Radius = 1;
    ball.m_Height = 6;
    ball.m_Direction = DynamicBoneColliderBase::Direction::Z;
    ball.transform().SetPosition({1.5f, -3, 0});
    Swing([&](DynamicBone& bones) {
        bones.m_Force = {0.05f, 0, 0};
        bones.m_Radius = 0.2f;
        bones.m_Colliders = {&ball, nullptr};
    });
    float nearest = 100;
    for (int i = 0; i < 200; ++i) {
        world.Frame(0.02f);
        for (const Transform* each : tail) nearest = std::min(nearest, Distance(each->position(), {1.5f, -3, 0}));
    }
    EXPECT_GT(nearest, 1.1f);
    EXPECT_LT(nearest, 1.3f) << "the chain must rest against the ball";

    auto& wall = SceneObject::Create("Wall").AddComponent<DynamicBonePlaneCollider>();
    Vec3 point{3, -2, 1};
    EXPECT_TRUE(wall.Collide(point, 1));
    EXPECT_EQ(point, Vec3(3, 0, 1));
    EXPECT_FALSE(wall.Collide(point, 1));
    ball.m_Bound = DynamicBoneColliderBase::Bound::Inside;
    point = {9, -3, 0};
    EXPECT_TRUE(ball.Collide(point, 0.2f));
    EXPECT_LT(Distance(point, {2.3f, -3, 0}), 1e-4f);
}

TEST_F(BonesTest, DisabledBonesStopSwinging) {
    auto& bones = model.AddComponent<DynamicBoneInclusion>([&](DynamicBoneInclusion& made) {
        made.m_Root = tail[0];
        made.m_Inclusions = {{tail[0], {tail[1], tail[4]}}};  // The list skips some bones in between.
        made.m_Force = {0.02f, 0, 0};
        made.SetupParticles();
    });
    auto swings = [&] {
        world.Frames(61, 0.01f);  // with a fixed step in every second one
        const bool rests = Distance(Tip(), {0, -4, 0}) < 1e-4f;
        return !rests;
    };
    for (const auto mode : {DynamicBone::UpdateMode::Normal, DynamicBone::UpdateMode::AnimatePhysics}) {
        bones.m_UpdateMode = mode;
        bones.SetEnabled(true);
        EXPECT_TRUE(swings());
        EXPECT_EQ(bones.m_Particles.size(), 3u);
        DynamicBoneRuntimeConfig::enableUpdateGlobal = false;
        EXPECT_FALSE(swings());
        DynamicBoneRuntimeConfig::enableUpdateGlobal = true;
        EXPECT_TRUE(swings());
        bones.SetWeight(0);
        EXPECT_FALSE(swings());
        bones.SetWeight(1);
        EXPECT_TRUE(swings());
        bones.m_DistantDisable = bones.m_DistantDisabled = true;
        EXPECT_FALSE(swings());
        bones.m_DistantDisable = false;
        EXPECT_TRUE(swings());
        bones.SetEnabled(false);
        EXPECT_FALSE(swings());
        EXPECT_LT(Distance(tail[1]->position(), {0, -1, 0}), 1e-4f);
    }
}

TEST_F(BonesTest, AppliedForcesExpireAndTheWindRemains) {
    DynamicBone& bones = Swing();
    auto& force = model.AddComponent<DynamicBoneForce>();
    force.forceCurve = AnimationCurve::Constant(0, 1, 1);
    force.enableWorldWind = true;
    force.worldWindTimeScale = {1, 0, 0};
    force.s_globalWorldWind = {0, 0, 0.001f};
    model.transform().SetEulerAngles({0, 90, 0});
    force.ApplyForce({0, 0, 0.5f}, 2, false);
    world.Frames(19, 0.1f);
    EXPECT_NEAR(bones.m_Force.x, std::sin(2.9f) + 0.5f, 1e-3f);
    world.Frames(3, 0.1f);
    EXPECT_NEAR(bones.m_Force.x, std::sin(3.2f), 1e-3f);
    EXPECT_FLOAT_EQ(bones.m_Force.z, 0.001f);
    force.ApplyForce({0, 0, 0.5f}, 2, false);
    world.Frames(15, 0.1f);
    force.ApplyForce({0, 0, 0.5f}, 2, false);
    world.Frames(6, 0.1f);
    EXPECT_FALSE(force.enableForceWind) << "the second force must continue at the first one's progress";
    force.ApplyForce({0, 0, 0.5f}, 0, true);
    world.Frames(2, 0);
    EXPECT_FALSE(force.enableForceWind);
    EXPECT_TRUE(std::isfinite(bones.m_Force.x));

    bones.m_Particles[2].m_Position.x = std::numeric_limits<float>::quiet_NaN();
    world.Frame(0.02f);
    ExpectWhole("after a broken number");
}

// Invalid parent indices are reset and the other points stay linked.
TEST_F(BonesTest, InvalidParentIndicesAreReset) {
    std::vector<SpringPoint> points(4);
    for (size_t i = 0; i < points.size(); ++i) points[i].m_Transform = tail[i];
    for (int parent : {99, -7, 2, 3}) {  // out of range, negative, the point itself, and a later point
        points[1].m_ParentIndex = 0;
        points[2].m_ParentIndex = parent;
        points[3].m_ParentIndex = 2;
        SpringChain chain;
        chain.Read(points);
        SpringChain::Rest(points);
        chain.Swing(points, {.force = {1, 0, 0}});
        chain.Write(points);
        EXPECT_EQ(points[2].m_ParentIndex, -1) << parent;
        EXPECT_EQ(points[3].m_ParentIndex, 2);
    }
}

TEST_F(BonesTest, ChainsKeepTheirLengthUnderRandomMovement) {
    Random random(5);
    DynamicBone& bones = Swing([](DynamicBone& made) {
        made.m_EndLength = 0.5f;
        made.m_Gravity = {0, -0.02f, 0};
        made.m_Inert = 0.3f;
    });
    world.Frame(0.02f);
    for (int i = 0; i < 2000; ++i) {
        const Vec3 jump{random.Range(-3.0f, 3.0f), random.Range(-3.0f, 3.0f), random.Range(-3.0f, 3.0f)};
        if (i % 7 == 0) model.transform().Translate(jump * (i % 70 == 0 ? 100.0f : 0.2f));
        if (i % 5 == 0) model.transform().Rotate(jump * 60);
        if (i % 31 == 0) bones.m_UpdateRate = random.Range(0.0f, 200.0f);
        if (i % 101 == 0) bones.SetWeight(random.Range(-0.2f, 1.0f));
        world.Frame(random.Range(0.0f, 0.1f));
        for (size_t k = 1; k < tail.size(); ++k)
            ASSERT_NEAR(Distance(tail[k]->position(), tail[k - 1]->position()), 1, 0.02f) << "frame " << i;
    }
}

TEST_F(BonesTest, BoneChainsAreSelectedByName) {
    std::vector<std::vector<Transform*>> braids;
    Transform& head = SceneObject::Create("Head", &model.transform()).transform();
    for (int i = 0; i < 40; ++i) braids.push_back(Hang(head, fmt::format("Braid{}_", i), 4));
    model.AddComponent<DynamicBoneJobRuntimeBrisk>([&](DynamicBoneJobRuntimeBrisk& made) {
        Strong<DynamicBoneJobConfig> soft = MakeAsset<DynamicBoneJobConfig>();
        soft->stiffness = soft->elasticity = 0.01f;
        made.settings = {{{"hair", "braid"}, soft}};
        made.excludeTransforms = {braids[7][0]};
        made.updateMode = DynamicBone::UpdateMode::UnscaledTime;
    });
    world.Frame(0.02f);
    for (int i = 0; i < 10; ++i) {
        model.transform().Translate({0.2f, 0, 0});
        world.Frame(0.02f);
    }
    const Vec3 tip = braids[0][3]->position();
    EXPECT_LT(tip.x, 1.8f);
    for (const auto& braid : braids)
        if (&braid != &braids[7]) {
            EXPECT_EQ(braid[3]->position(), tip);
        }
    EXPECT_EQ(braids[7][1]->position(), Vec3(2, -1, 0)) << "the excluded bone itself must not swing, only its children";
    EXPECT_EQ(Tip(), Vec3(2, -4, 0)) << "the tail doesn't match the names and must not swing";
}

}  // namespace
}  // namespace client
