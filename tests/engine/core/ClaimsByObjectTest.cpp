// Claims on objects and components: whether they are on, their layer, their scale and their fields.
#include "engine/core/FieldClaim.h"

#include "TestWorld.h"
#include "engine/core/TransformClaim.h"

namespace engine {
namespace {

struct Lamp : Component {
    int brightness = 1;
    std::function<void()> onSwitch;
    void OnDisable() override {
        if (onSwitch) onSwitch();
    }
    BOOST_DESCRIBE_CLASS(Lamp, (Component), (), (), ())
};

// The world comes first because the room is created in it. Room and lamp are made anew for each
// test, but not for each round of a loop inside a test.
struct ClaimsByObjectTest : testing::Test {
    TestWorld world;
    SceneObject& room = SceneObject::Create("room");
    Lamp* lamp = nullptr;
    ClaimsByObjectTest() {
        Register<Lamp>("Test.Lamp");
        lamp = &room.AddComponent<Lamp>();
    }
};

TEST_F(ClaimsByObjectTest, DirectChangesApplyOnceAllClaimsHaveEnded) {
    for (const bool firstEndsFirst : {true, false}) {
        SCOPED_TRACE(firstEndsFirst);
        Claim<bool> first, second, light;
        Claim<int> layer;
        ScaleClaim gone;
        ClaimSwitch(first, room, false);
        ClaimSwitch(second, room, true);
        ClaimSwitch(light, *lamp, false);
        ClaimLayer(layer, room, 21);
        gone.Set(room.transform(), Vec3::zero);
        // These direct changes go beneath the claims: reads still give the claimed state, and the
        // new values show only after the claims have ended.
        room.SetActive(false);
        room.SetLayer(7);
        room.transform().SetLocalScale(Vec3::one * 2);
        // Writes the field by its name, as animation clips do.
        SetMember(room.transform(), "localScale", *GetMember(room.transform(), "localScale"));
        lamp->SetEnabled(true);
        EXPECT_TRUE(room.activeSelf());
        EXPECT_FALSE(lamp->enabled());
        EXPECT_EQ(room.layer(), 21);
        EXPECT_EQ(room.transform().localScale(), Vec3::zero);
        (firstEndsFirst ? first : second).End();
        // If the first claim has ended, the second one's true remains; otherwise the first one's
        // false does.
        EXPECT_EQ(room.activeSelf(), firstEndsFirst);
        // One of these two has ended already, so ending a claim twice must do no harm.
        first.End();
        second.End();
        light.End();
        layer.End();
        gone.End();
        EXPECT_FALSE(room.activeSelf());
        EXPECT_TRUE(lamp->enabled());
        EXPECT_EQ(room.layer(), 7);
        EXPECT_EQ(room.transform().localScale(), Vec3::one * 2);
        room.SetActive(true);
        EXPECT_TRUE(room.activeSelf()) << "no claim is left that would switch it off";
        lamp->SetEnabled(false);
        EXPECT_FALSE(lamp->enabled());
        lamp->SetEnabled(true);
    }
}

TEST_F(ClaimsByObjectTest, OnDisableMayChangeClaimsAndClaimedObjectsMayDie) {
    std::vector<SceneObject*> others;
    for (int i = 0; i < 40; ++i) others.push_back(&SceneObject::Create("other"));
    std::vector<Claim<bool>> claims(others.size());
    lamp->onSwitch = [&] {
        // This runs while the claim on the room is still being applied, so 40 more claims are
        // added, and one ended, in the middle of that.
        for (size_t i = 0; i < others.size(); ++i) ClaimSwitch(claims[i], *others[i], false);
        claims[0].End();
        // Only the plain state is set here. The claim still keeps the room inactive, and true
        // shows when that claim moves away.
        room.SetActive(true);
    };
    Claim<bool> claim;
    ClaimSwitch(claim, room, false);
    // The hook refers to local variables of this test, and the lamp outlives them.
    lamp->onSwitch = nullptr;
    EXPECT_FALSE(room.activeSelf());
    EXPECT_TRUE(others[0]->activeSelf());
    EXPECT_FALSE(others[39]->activeSelf());
    ClaimSwitch(claim, *others[0], false);
    EXPECT_TRUE(room.activeSelf());
    // The object dies before its claim, so clearing the claims must cope with one whose object is
    // gone.
    DestroyImmediate(*others[39]);
    claims.clear();
    EXPECT_TRUE(others[38]->activeSelf());
}

TEST_F(ClaimsByObjectTest, LatestFieldClaimWinsOverDirectWrites) {
    for (const bool firstEndsFirst : {true, false}) {
        SCOPED_TRACE(firstEndsFirst);
        FieldClaim<&Lamp::brightness> first, second;
        first.Set(*lamp, 9);
        // The field is a plain int, so no claim is told of this write. The next Set has to notice
        // that the field no longer holds the claimed 9 and keep 5 as the value to go back to.
        lamp->brightness = 5;
        second.Set(*lamp, 9);
        EXPECT_EQ(lamp->brightness, 9);
        lamp->brightness = 5;
        second.Set(*lamp, 9);
        EXPECT_EQ(lamp->brightness, 9) << "also if the claim asked for the same value before";
        (firstEndsFirst ? first : second).End();
        EXPECT_EQ(lamp->brightness, 9);
        (firstEndsFirst ? second : first).End();
        EXPECT_EQ(lamp->brightness, 5) << "the value that was written while claims held";
        first.Set(*lamp, 2);
        second.Set(*lamp, 3);
        // Moving the first claim away leaves the second one's 3 in place. When that ends, the lamp
        // must fall back to 5 and not to the first claim's old 2.
        first.Set(SceneObject::Create("other").AddComponent<Lamp>(), 4);
        second.End();
        EXPECT_EQ(lamp->brightness, 5) << "the first claim has moved to another lamp";
    }
}

}  // namespace
}  // namespace engine
