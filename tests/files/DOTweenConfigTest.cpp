#include "client/files/DOTweenConfig.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/json/Records.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;

struct DOTweenConfigTest : testing::Test {
    TestWorld world;
    Transform& transform = SceneObject::Create("Window").transform();
    DOTweenConfigTest() { Tweens::Install(world); }
};

TEST_F(DOTweenConfigTest, SequencesAppendJoinAndInsert) {
    auto config = ReadJson<DOTweenConfig>(R"({"tweenID":"open","tweenSequence":[
        {"tweenType":4,"tweenEase":1,"tweenFloats":[10,0,0,1]},
        {"tweenType":12},
        {"tweenType":1,"tweenEase":1,"tweenFloats":[3,3,3,1],"tweenPosition":-1},
        {"tweenType":8,"tweenEase":1,"tweenFloats":[0,90,0,1,0],"tweenPosition":0.5}]})");
    Tween tween = config.Apply(transform);
    EXPECT_FLOAT_EQ(tween.duration(), 1.5f);
    world.Frames(51);
    EXPECT_NEAR(transform.localPosition().x, 10, 0.3f);
    EXPECT_NEAR(transform.localScale().x, 3, 0.1f);
    EXPECT_NEAR(transform.localEulerAngles().y, 45, 3);
}

TEST_F(DOTweenConfigTest, TooFewNumbersMoveNothing) {
    DOTweenConfig config;
    config.tweenID = "short";
    config.tweenType = int(enumTweenType::PunchScale);
    config.tweenFloats = {1, 2, 3};
    EXPECT_FALSE(config.Apply(transform));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("tween \"short\" has 3 of 6 numbers"));
}

TEST(EvalUtils, StopsAfterAMatchThatEndsTheSearch) {
    std::vector<NumberOperation> operations(3);
    operations[0] = {5, {}, int(OpCode::eq), 0, 1, true};
    operations[1] = {4, {}, int(OpCode::ls), 0, 2, false};
    operations[2] = {{}, {}, int(OpCode::any), 0, 3, false};
    std::vector<int> called;
    EvalUtils::Eval(operations, 5, [&](const NumberOperation& match) { called.push_back(match.intRet); });
    EXPECT_THAT(called, ElementsAre(1, 2));
}

}  // namespace client
