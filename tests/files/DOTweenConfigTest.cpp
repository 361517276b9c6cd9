/*
 * Builds tweens, loading stages, dialogue backgrounds and number rules from small configurations
 * and checks what they do. The tween tests apply a configuration to the transform of one object,
 * and the test world moves time on. The shared configuration is a component that does its work
 * while it is added, so its static hook has to be set before that.
 */
#include "client/files/DOTweenConfig.h"

#include "client/files/BriskJsonConfig.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/json/Records.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;

// The world is declared first because the object is created in it.
struct DOTweenConfigTest : testing::Test {
    TestWorld world;
    Transform& transform = SceneObject::Create("Window").transform();
    DOTweenConfigTest() { Tweens::Install(world); }
};

TEST_F(DOTweenConfigTest, SequencesAppendJoinAndInsertTweens) {
    auto config = ReadJson<DOTweenConfig>(R"({"tweenID":"open","tweenSequence":[
        {"tweenType":4,"tweenEase":1,"tweenFloats":[10,0,0,1]},
        {"tweenType":12},
        {"tweenType":1,"tweenEase":1,"tweenFloats":[3,3,3,1],"tweenPosition":-1},
        {"tweenType":8,"tweenEase":1,"tweenFloats":[0,90,0,1,0],"tweenPosition":0.5}]})");
    // The move takes 0 to 1 second, and the entry of type 12 adds no time. Position -1 joins the
    // scaling to the move; appended, it would make the total 2. Position 0.5 puts the rotation at
    // 0.5 to 1.5, hence 1.5 in all.
    Tween tween = config.Apply(transform);
    EXPECT_FLOAT_EQ(tween.duration(), 1.5f);
    world.Frames(51);
    EXPECT_NEAR(transform.localPosition().x, 10, 0.3f);
    EXPECT_NEAR(transform.localScale().x, 3, 0.1f);
    // Half of the 90 degrees: about one second has passed, and the rotation started at 0.5.
    EXPECT_NEAR(transform.localEulerAngles().y, 45, 3);
}

TEST_F(DOTweenConfigTest, TweenWithTooFewNumbersIsNotStarted) {
    DOTweenConfig config;
    config.tweenID = "short";
    config.tweenType = int(enumTweenType::PunchScale);
    config.tweenFloats = {1, 2, 3};
    // Too few numbers give an empty tween and a complaint, not an exception.
    EXPECT_FALSE(config.Apply(transform));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("tween \"short\" has 3 of 6 numbers"));
}

TEST_F(DOTweenConfigTest, SharedConfigurationSetsLoadingStagesAndAppliesTexts) {
    Register<BriskJsonConfig>("ConfigData.BriskJsonConfig");
    std::string quality;
    // The hook is static and captures a local variable, so it must be cleared before this test
    // ends.
    BriskJsonConfig::createQualitySettingsDefault = [&](std::string_view json) { quality = json; };
    SceneObject::Create("Config").AddComponent<BriskJsonConfig>([](BriskJsonConfig& config) {
        config.QualitySettingsDefaultAsset = MakeAsset<TextAsset>(ToBytes("{}"));
        // Only the ends are given. Each start follows from the end before it, so the third stage
        // starts at 0.5.
        for (float end : {0.2f, 0.5f, 1.0f}) config.m_LoadingStages.push_back({.end = end});
        config.DialogueBgConfig[3] = {1, 2, 3};
    });
    BriskJsonConfig::createQualitySettingsDefault = nullptr;
    EXPECT_EQ(quality, "{}");
    BriskJsonConfig& config = *BriskJsonConfig::Instance();
    EXPECT_FALSE(config.QualitySettingsDefaultAsset);
    EXPECT_EQ(config.loadingStages()[2].start, 0.5f);

    struct Area : IDialogueBackground {
        std::vector<float> values;
        void SetDialogueBGParam(float x, float y, float offset) override { values = {x, y, offset}; }
    } area;
    // An unknown key leaves the area untouched.
    config.SetDialogueBGParam(area, 4);
    EXPECT_TRUE(area.values.empty());
    config.SetDialogueBGParam(area, 3);
    EXPECT_THAT(area.values, ElementsAre(1, 2, 3));
}

// With the value 5, the first rule matches and allows going on. The second matches since 4 is less
// than 5, but ends the search, so the third is not reached although it accepts anything.
TEST(EvalUtils, EvaluationContinuesOnlyAfterMatchesThatAllowIt) {
    std::vector<NumberOperation> operations(3);
    operations[0] = {5, {}, int(OpCode::eq), 0, 1, true};
    operations[1] = {4, {}, int(OpCode::ls), 0, 2, false};
    operations[2] = {{}, {}, int(OpCode::any), 0, 3, false};
    std::vector<int> called;
    EvalUtils::Eval(operations, 5, [&](const NumberOperation& match) { called.push_back(match.intRet); });
    EXPECT_THAT(called, ElementsAre(1, 2));
}

}  // namespace client
