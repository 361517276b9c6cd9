/*
 * Checks that copying an object also copies its children and components, and that references
 * within the original lead to the matching parts of the copy while others keep their target. Each
 * test gets a Body with a child Hand, both with an Arm, and a separate Stone that serves as an
 * outside target or as a parent. Further tests cover placement, inactive copies and claims, whose
 * temporary values must not get into the copy.
 */
#include "engine/core/Instantiate.h"

#include "TestWorld.h"
#include "engine/core/FieldClaim.h"
#include "engine/core/TransformClaim.h"

namespace engine {
namespace {

std::vector<std::string> calls;

// Holds references in each form the copy has to follow: directly, in structs in a list, in a map
// and in nested variant lists.
struct Arm : Component {
    struct Joint {
        Ref<Transform> bone;
        float angle = 0;
        BOOST_DESCRIBE_CLASS(Joint, (), (bone, angle), (), ())
    };
    std::vector<Joint> joints;
    Ref<SceneObject> outside;
    std::map<std::string, Ref<Arm>> friends;
    Variant memo;
    // Left out of the description below, so a copy starts with 0 even when the original holds 5.
    int touched = 0;
    float angle = 0;
    std::function<void()> onAwake;
    void Awake() override {
        // The child is looked up by its path, so " sees all" is added only if the whole copy
        // already stands when Awake runs.
        calls.push_back("awake " + name() + (SceneObject::Find("Body(Clone)/Hand") ? " sees all" : ""));
        if (onAwake) onAwake();
    }
    void OnEnable() override { calls.push_back("enable " + name()); }
    BOOST_DESCRIBE_CLASS(Arm, (Component), (joints, outside, friends, memo, angle), (), ())
};

struct InstantiateTest : testing::Test {
    TestWorld world;
    InstantiateTest() { Register<Arm>("Test.Arm"); }
    SceneObject& body = SceneObject::Create("Body");
    SceneObject& hand = SceneObject::Create("Hand", &body.transform());
    SceneObject& stone = SceneObject::Create("Stone");
    // Member initialisers run before the constructor's body, so Arm must be registered here, ahead
    // of the first AddComponent. The cast to void makes sure that the built-in comma operator is
    // used.
    Arm& arm = (void(Register<Arm>("Test.Arm")), body.AddComponent<Arm>());
    Arm& second = hand.AddComponent<Arm>();
};

TEST_F(InstantiateTest, ReferencesInsideTheOriginalPointIntoTheCopy) {
    // One bone inside the original, one outside and one empty: in the copy they become the copied
    // hand, the same stone and still nothing.
    arm.joints = {{&hand.transform(), 30}, {&stone.transform(), 0}, {nullptr, 1}};
    arm.outside = &stone;
    arm.friends["left"] = &second;
    arm.memo = Variant::List{&hand, Variant::List{&stone}};
    arm.touched = 5;
    hand.transform().SetLocalPosition({0, 2, 0});
    calls.clear();
    SceneObject& copy = Instantiate(body);
    SceneObject& copiedHand = copy.transform().Child(0).sceneObject();
    Arm& copied = *copy.GetComponent<Arm>();
    EXPECT_EQ(copy.name(), "Body(Clone)");
    EXPECT_EQ(copiedHand.name(), "Hand");
    ASSERT_EQ(copied.joints.size(), 3u);
    EXPECT_EQ(copied.joints[0].bone, Ref<Transform>(&copiedHand.transform()));
    EXPECT_EQ(copied.joints[0].angle, 30);
    EXPECT_EQ(copied.joints[1].bone, Ref<Transform>(&stone.transform()));
    EXPECT_EQ(copied.outside, Ref<SceneObject>(&stone));
    EXPECT_EQ(copied.friends["left"]->name(), "Hand");
    EXPECT_NE(copied.friends["left"], Ref<Arm>(&second));
    EXPECT_EQ(copied.memo.list()[0].As<SceneObject*>(), &copiedHand);
    EXPECT_EQ(copied.memo.list()[1].list()[0].As<SceneObject*>(), &stone);
    // The original's list must still name the original hand; redirecting references in a list
    // shared with the copy would change it too.
    EXPECT_EQ(arm.memo.list()[0].As<SceneObject*>(), &hand);
    EXPECT_EQ(copied.touched, 0);
    EXPECT_EQ(copiedHand.transform().position(), (Vec3{0, 2, 0}));
    // The parent's Arm gets both Awake and OnEnable before the child's Arm gets its Awake.
    EXPECT_THAT(calls, testing::ElementsAre("awake Body(Clone) sees all", "enable Body(Clone)", "awake Hand sees all",
                                            "enable Hand"));
}

TEST_F(InstantiateTest, OptionsSetParentPositionAndInactiveState) {
    stone.transform().SetPosition({10, 0, 0});
    stone.transform().SetLocalScale({2, 2, 2});
    body.transform().SetPosition({1, 0, 0});
    Transform* parent = &stone.transform();
    // By default the local position is kept: 1 below a parent at 10 with scale 2 gives 10 + 2 * 1
    // = 12.
    EXPECT_EQ(Instantiate(body, {.parent = parent}).transform().position(), (Vec3{12, 0, 0}));
    EXPECT_EQ(Instantiate(body, {.parent = parent, .keep = Placement::World}).transform().position(), (Vec3{1, 0, 0}));
    // A position given in the options is a world position, whatever the parent's place and scale.
    EXPECT_EQ(Instantiate(body, {.parent = parent, .position = Vec3{3, 3, 3}}).transform().position(), (Vec3{3, 3, 3}));
    // Given a component, Instantiate copies the whole object that it belongs to.
    EXPECT_EQ(Instantiate(second).name(), "Hand(Clone)");
    calls.clear();
    SceneObject& quiet = Instantiate(body, {.inactive = true});
    EXPECT_TRUE(calls.empty());
    quiet.SetActive(true);
    // An Awake and an OnEnable for each of the two Arms, all held back until the copy is switched
    // on.
    EXPECT_EQ(calls.size(), 4u);
}

TEST_F(InstantiateTest, ActiveStateTagAndLayerAreCopied) {
    // The copied hand is inactive as well, so its Arm gets no Awake, and the one call counted
    // below comes from the body's Arm.
    hand.SetActive(false);
    arm.SetEnabled(false);
    hand.SetTag("Player");
    hand.SetLayer(3);
    calls.clear();
    SceneObject& copy = Instantiate(body);
    EXPECT_FALSE(copy.GetComponent<Arm>()->enabled());
    EXPECT_FALSE(copy.transform().Child(0).sceneObject().activeSelf());
    EXPECT_EQ(copy.transform().Child(0).sceneObject().tag(), "Player");
    EXPECT_EQ(copy.transform().Child(0).sceneObject().layer(), 3);
    EXPECT_EQ(calls.size(), 1u);  // Awake, but no OnEnable
}

// Claims on the original don't affect its copy, however many claims other objects have.
TEST_F(InstantiateTest, CopyIgnoresTemporaryOverridesOfTheOriginal) {
    struct Wishes {
        Claim<bool> hidden, off;
        Claim<int> layer;
        ScaleClaim gone;
        FieldClaim<&Arm::angle> bent;
    };
    for (const size_t others : {0, 50}) {
        SCOPED_TRACE(others);
        // The list gets its full size at once, so the claims stay in place while they are set.
        // They end with each round, which leaves the original unclaimed for the next.
        std::vector<Wishes> wishes(others + 1);
        for (Wishes& each : wishes) {
            // Only the last entry claims the original; the others claim objects of their own, so
            // its claims are made after all those of the others.
            Arm& wanted = &each == &wishes.back() ? arm : SceneObject::Create("other").AddComponent<Arm>();
            ClaimSwitch(each.hidden, wanted.sceneObject(), false);
            ClaimSwitch(each.off, wanted, false);
            ClaimLayer(each.layer, wanted.sceneObject(), 5);
            each.gone.Set(wanted.transform(), Vec3::zero);
            each.bent.Set(wanted, 30);
        }
        SceneObject& copy = Instantiate(body);
        EXPECT_TRUE(copy.activeSelf());
        EXPECT_TRUE(copy.GetComponent<Arm>()->enabled());
        EXPECT_EQ(copy.layer(), 0);
        EXPECT_EQ(copy.transform().localScale(), Vec3::one);
        EXPECT_EQ(copy.GetComponent<Arm>()->angle, 0);
    }
}

TEST_F(InstantiateTest, CopyOfAClaimedTransformTakesTheUnclaimedLocalValues) {
    stone.transform().SetPosition({10, 0, 0});
    stone.transform().SetEulerAngles({0, 90, 0});
    stone.transform().SetLocalScale({2, 2, 2});
    body.transform().SetParent(&stone.transform());
    body.transform().SetLocalPosition({1, 2, 3});
    body.transform().SetLocalRotation(Quat::identity);
    TransformClaim<&Transform::position, &Transform::SetPosition> place;
    TransformClaim<&Transform::rotation, &Transform::SetRotation> turn;
    // These claims set world values and so change the body's local ones. The copy must take the
    // local values from before, (1, 2, 3) and no rotation.
    place.Set(body.transform(), {7, 7, 7});
    turn.Set(body.transform(), Quat::Euler(0, 45, 0));
    // The second parent is neither moved, turned nor scaled, so the copy's world place differs
    // between the rounds while its local values must not.
    for (Transform* parent : {&stone.transform(), &SceneObject::Create("elsewhere").transform()}) {
        const Transform& copy = Instantiate(body, {.parent = parent}).transform();
        EXPECT_LT((copy.localPosition() - Vec3{1, 2, 3}).length(), 1e-5f);
        EXPECT_LT(Angle(copy.localRotation(), Quat::identity), 0.1f);
    }
}

TEST_F(InstantiateTest, ZeroScaledParentIsHandledAndDestroyedParentThrows) {
    stone.transform().SetLocalScale({0, 2, 0});
    SceneObject& copy = Instantiate(body, {.parent = &stone.transform(), .keep = Placement::World});
    // On y the parent's scale of 2 is undone with 1 / 2 = 0.5. On x and z it is 0, which cannot be
    // divided out, so the copy keeps its own 1.
    EXPECT_EQ(copy.transform().localScale(), (Vec3{1, 0.5f, 1}));
    DestroyImmediate(stone);
    EXPECT_THROW(Instantiate(body, {.parent = &stone.transform()}), MissingObject);
}

TEST_F(InstantiateTest, OriginalMayBeTheParentOfItsCopy) {
    // The copy is put below a part of its own original. Its copied hand must have no children, or
    // the copy would contain itself.
    SceneObject& copy = Instantiate(body, {.parent = &hand.transform()});
    EXPECT_EQ(hand.transform().childCount(), 1);
    EXPECT_EQ(copy.transform().Child(0).childCount(), 0);
}

}  // namespace
}  // namespace engine
