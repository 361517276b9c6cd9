// Runs the fixed steps that are due. After a long frame only a limited number of them is made up for; the rest is
// dropped.
#include "engine/core/Sequence.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace engine {

constexpr int maxFixedSteps = 16;

void World::RunFixedSteps() {
    const Time::Clock frame = Time::now_;
    for (int step = 0; Time::fixedTime_ + Time::fixedDelta_ <= frame.time; ++step) {
        if (step == maxFixedSteps) {
            Time::fixedTime_ = frame.time;
            break;
        }
        Time::fixedTime_ += Time::fixedDelta_;
        Time::now_.time = Time::fixedTime_;
        Time::now_.delta = Time::fixedDelta_;
        hooks_[0].Run<&Component::FixedUpdate>("FixedUpdate");
        RunSteps(Phase::Fixed);
        SequenceRunner::RunFixed();
        Time::now_ = frame;
    }
}

}  // namespace engine
