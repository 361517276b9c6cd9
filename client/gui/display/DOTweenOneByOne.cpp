#include "client/gui/display/DOTweenOneByOne.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {

int DOTweenOneByOne::PlayOneByOne() {
    animaCoroutine.Stop();
    animaQueue.clear();
    for (const Ref<TweenAnimation>& each : animations) {
        if (!each) continue;
        each->autoPlay = false;  // each tween is started when its turn comes
        each->Rewind();
        each->tween().Goto(0);  // also creates the tween if it has never run, so that its start is shown
        animaQueue.push_back(each);
    }
    const int count = int(animaQueue.size());
    if (!activeAndEnabled())
        CompleteAll();  // this object is inactive, so nobody would see the tweens
    else if (PlayDequeue())
        animaCoroutine = StartSequence(PlayRest());
    return count;
}

Sequence DOTweenOneByOne::PlayRest() {
    do co_await Seconds(intervals);
    while (PlayDequeue());
}

bool DOTweenOneByOne::PlayDequeue() {
    playing_ = !animaQueue.empty();
    if (!playing_) return false;
    const Ref<TweenAnimation> next = animaQueue.front();
    animaQueue.pop_front();
    if (next) next->Restart();
    return true;
}

void DOTweenOneByOne::CompleteAll() {
    OnDisable();
    for (size_t i = 0; i < animations.size(); ++i) {
        if (!animations[i]) continue;
        animations[i]->Play();
        animations[i]->tween().Complete();
    }
}

// Also completes the tweens that are still waiting, or they would stay at their start for good.
void DOTweenOneByOne::OnDisable() {
    animaCoroutine.Stop();
    playing_ = false;
    for (const Ref<TweenAnimation>& each : std::exchange(animaQueue, {}))
        if (each) each->tween().Complete();
}

void DOTweenOneByOne::Insert(int index, TweenAnimation* animation) {
    if (playing_) return LogWarning("Can not insert when playing");
    if (index < 0 || index > int(animations.size()))
        throw OutOfRange(fmt::format("{} has no position {} to insert a tween at", name(), index));
    animations.insert(animations.begin() + index, animation);
}
void DOTweenOneByOne::RemoveRange(int from, int count) {
    if (playing_) return LogWarning("Can not remove when playing");
    if (from < 0 || count < 0 || count > int(animations.size()) - from)
        throw OutOfRange(fmt::format("{} has no {} tweens from {} on", name(), count, from));
    animations.erase(animations.begin() + from, animations.begin() + from + count);
}

}  // namespace client
