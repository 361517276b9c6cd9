#include "engine/math/Curve.h"

#include <gtest/gtest.h>

#include "engine/math/Gradient.h"

namespace engine {

TEST(CurveTest, CurvePassesThroughKeysAndFollowsTangents) {
    AnimationCurve line = AnimationCurve::Linear(1, 10, 3, 20), ease = AnimationCurve::EaseInOut(0, 0, 1, 1);
    EXPECT_FLOAT_EQ(line.Evaluate(1.5f), 12.5f);
    EXPECT_FLOAT_EQ(line.Evaluate(0), 10) << "held before the first key";
    EXPECT_FLOAT_EQ(line.Evaluate(9), 20);
    EXPECT_FLOAT_EQ(ease.Evaluate(0.25f), 0.15625f);
    EXPECT_EQ(AnimationCurve{}.Evaluate(3), 0);

    AnimationCurve step{{{0, 5, 0, INFINITY}, {1, 8}}};
    EXPECT_EQ(step.Evaluate(0.99f), 5);
    EXPECT_EQ(step.Evaluate(1), 8);
    EXPECT_FLOAT_EQ(AnimationCurve::Linear(3, 20, 1, 10).Evaluate(2), 15) << "the later key may be given first";
}

TEST(CurveTest, WrapModesApplyBeforeAndAfterTheKeys) {
    AnimationCurve c = AnimationCurve::Linear(0, 0, 2, 2);
    c.preWrapMode = WrapMode::Loop;
    c.postWrapMode = WrapMode::PingPong;
    EXPECT_FLOAT_EQ(c.Evaluate(-0.5f), 1.5f);
    EXPECT_FLOAT_EQ(c.Evaluate(2.5f), 1.5f);
    EXPECT_FLOAT_EQ(c.Evaluate(4.5f), 0.5f);
}

TEST(CurveTest, TangentWeightsBendTheCurveButOneThirdIsNeutral) {
    AnimationCurve plain{{{0, 0, 0, 2}, {1, 1, 0, 0}}}, thirds = plain, heavy = plain;
    for (Keyframe& key : thirds.keys) {
        key.weightedMode = WeightedMode::Both;
        key.inWeight = key.outWeight = 1 / 3.0f;
    }
    heavy.keys[0].weightedMode = WeightedMode::Out;
    heavy.keys[0].outWeight = 0.9f;
    for (float t = 0; t <= 1; t += 0.05f) EXPECT_NEAR(plain.Evaluate(t), thirds.Evaluate(t), 1e-4f);
    // x(0.5) = 3/8 * 0.9 + 3/8 * 2/3 + 1/8 = 0.7125, y(0.5) = 3/8 * 1.8 + 3/8 + 1/8 = 1.175
    EXPECT_NEAR(heavy.Evaluate(0.7125f), 1.175f, 1e-3f);
}

TEST(CurveTest, AddedKeysAreSortedAndDuplicateTimesRefused) {
    AnimationCurve c = AnimationCurve::Linear(0, 0, 2, 2);
    EXPECT_EQ(c.AddKey({1, 7}), 1);
    EXPECT_EQ(c.AddKey({1, 9}), -1);
    EXPECT_EQ(c.Evaluate(1), 7);
}

TEST(GradientTest, GradientBlendsColourAndOpacitySeparately) {
    Gradient g{{{Color::red, 0}, {Color::blue, 1}}, {{0, 0.5f}, {1, 1}}};
    EXPECT_EQ(g.Evaluate(0.75f), (Color{0.25f, 0, 0.75f, 0.5f}));
    EXPECT_EQ(g.Evaluate(-1), (Color{1, 0, 0, 0}));
    g.mode = GradientMode::Fixed;
    EXPECT_EQ(g.Evaluate(0.25f), (Color{0, 0, 1, 0}));
}

}  // namespace engine
