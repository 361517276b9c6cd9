// Tweens reuse the memory of earlier tweens: after the first round, new ones must not allocate any.
#include "engine/tween/Tween.h"
#include "tests/CountAllocations.h"
#include "tests/engine/tween/TweenWorld.h"

namespace engine {
namespace {

TEST_F(TweenWorld, RepeatedTweensAllocateNoMemory) {
    using Channel = Tweens::Channel;
    const std::vector<Vec3> corners{{1, 0, 0}, {1, 1, 0}};
    int64_t now = 0, taken = 0;
    int ended = 0;
    for (int round = 0; round < 3; ++round) {
        const int64_t before = allocations;
        for (int i = 0; i < 10; ++i) {
            Tweens::MoveLocal(box, {1, 2, 3}, 0.5f).SetId("box").SetLoops(2, LoopType::Yoyo).OnComplete([&, i] {
                ended += i;
            });
            Tweens::RotateLocal(box, {0, 90, 0}, 1, RotateMode::LocalAxisAdd).SetEase([](float x) { return x * x; });
            Tweens::LookAt(box, {0, 0, 5}, 1);
            Tweens::BlendMove(box, {1, 0, 0}, 1, true);
            Tweens::Jump(box, {0, 0, 1}, 2, 3, 1);
            Tweens::Punch(box, Channel::LocalScale, Vec3::one, 1);
            Tweens::Shake(box, Channel::LocalPosition, Vec3::one, 1);
            Tweens::NewSequence().Append(Tweens::Scale(box, Vec3::one, 0.5f)).AppendCallback([&] { ++now; });
        }
        Tweens::PauseAll({.id = "box"});
        Tweens::PlayAll({.target = &box});
        for (int i = 0; i < 4; ++i) Tweens::Advance(0.3f, 0.3f);
        taken = allocations - before;
    }
    EXPECT_EQ(taken, 0);
    EXPECT_EQ(ended, 3 * 45);
    EXPECT_EQ(now, 3 * 10);

    // A path allocates only its list of points.
    for (int round = 0; round < 3; ++round) {
        const int64_t before = allocations;
        Tweens::MoveAlong(box, corners, 1, PathType::CatmullRom);
        for (int i = 0; i < 4; ++i) Tweens::Advance(0.3f, 0.3f);
        taken = allocations - before;
    }
    EXPECT_EQ(taken, 1);
}

}  // namespace
}  // namespace engine
