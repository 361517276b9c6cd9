// How a staged battle ends, also when the player skips it: no blow is lost.
#include "client/cutscene/stage/MovieAnimationStage.h"

namespace client {

// What is left of the battle goes first: whoever hears of its end may begin the next.
void MovieAnimationStage::Settle() {
    if (std::exchange(isAccount, true)) return;
    mQueueA = mQueueB = {};
    PlayDeadBack();
    delegateBattleComplete.Fire();
}

void MovieAnimationStage::PlayDeadBack() {
    const std::optional<Playback> record = std::exchange(dead_playback, std::nullopt);
    if (!record) return;
    PlayAction(*record);
    MovieActor* dead = FindActor(record->self);
    if (ActionManager* actions = dead ? dead->actionManager() : nullptr) {
        actions->DisableAction();
        Destroy(*actions);
        dead->Retire();
    }
}

void MovieAnimationStage::JumpMovie() {
    if (isAccount) return;
    const Ref<MovieAnimationStage> self = this;
    for (Side* side : {&mQueueA, &mQueueB}) {
        const std::deque<Playback> left = std::exchange(side->queue, {});
        if (left.empty()) continue;
        MovieActor::Damage sum;
        for (const Playback& record : left)
            if (record.damage) sum = {record.damage->kind, sum.value + record.damage->value};
        Playback last = left.back();
        last.damage = sum;
        delegatePlayback.Fire(last);
        if (!self) return;
    }
    Settle();
}

}  // namespace client
