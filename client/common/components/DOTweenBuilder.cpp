#include "client/common/components/DOTweenBuilder.h"

#include "engine/core/Log.h"

namespace client {

void DOTweenBuilder::Awake() {
    if (!sharedTweenID.empty()) {
        if (const DOTweenInfo* shared = getSharedInfo(sharedTweenID)) {
            mDOTweenRotation = shared->mDOTweenRotation;
            mDOTweenScale = shared->mDOTweenScale;
            mDOTweenMove = shared->mDOTweenMove;
        } else {
            LogWarning("{} asks for the unknown tween \"{}\"", Describe(), sharedTweenID);
        }
    }
    using enum eDOTweenTransformType;
    Transform& node = transform();
    for (const DOTweenRotation& each : mDOTweenRotation) {
        switch (each.transformType) {
            case eLocal:
                Keep(Tweens::RotateLocal(node, each.value, each.duration, each.optionalRotationMode), each);
                break;
            case eWorld:
                Keep(Tweens::Rotate(node, each.value, each.duration), each);
                break;
            default:
                Keep(Tweens::BlendRotate(node, each.value, each.duration, each.transformType == eBlendLocal), each);
        }
    }
    for (const DOTweenScale& each : mDOTweenScale) {
        const bool blend = each.transformType == eBlendLocal || each.transformType == eBlendWorld;
        Keep(blend ? Tweens::BlendScale(node, each.value, each.duration)
                   : Tweens::Scale(node, each.value, each.duration),
             each);
    }
    for (const DOTweenMove& each : mDOTweenMove) {
        switch (each.transformType) {
            case eLocal:
                Keep(Tweens::MoveLocal(node, each.value, each.duration), each);
                break;
            case eWorld:
                Keep(Tweens::Move(node, each.value, each.duration), each);
                break;
            default:
                Keep(Tweens::BlendMove(node, each.value, each.duration, each.transformType == eBlendLocal), each);
        }
    }
}

void DOTweenBuilder::Keep(Tween tween, const DOTweenScale& description) {
    tween.SetDelay(description.delay)
        .SetEase(description.easeType)
        .SetSpeedBased(description.speedBased)
        .SetTarget(&sceneObject())
        .SetAutoKill(false);
    tween.Pause();
    PlayingTweener.push_back(tween);
}

void DOTweenBuilder::PlayAutomatically() {
    if (!AutoPlay || std::exchange(IsStarted, true)) return;
    PlayMode == eDOTweenPlayMode::eRestart ? Restart() : Run();
}

void DOTweenBuilder::DORewind() {
    for (size_t i = PlayingTweener.size(); i-- > 0;)
        if (PlayingTweener[i].isInitialized()) PlayingTweener[i].Rewind();
}

void DOTweenBuilder::OnDisable() {
    if (!AutoPlay) return;
    IsStarted = false;
    // Rewinds all tweens, including those that haven't started yet.
    for (size_t i = PlayingTweener.size(); i-- > 0;) PlayingTweener[i].Rewind();
}

}  // namespace client
