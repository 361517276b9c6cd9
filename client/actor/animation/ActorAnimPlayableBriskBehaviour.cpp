/*
 * Mixes one clip at full weight over the animator until its length has passed, then lowers the
 * weight in each update until the clip is let go. Weigh makes these changes, and a stored current
 * clip tells Update that there is something to do. The switch for the entrance camera is here too.
 */
#include "client/actor/animation/ActorAnimPlayableBriskBehaviour.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"

namespace client {

bool ActorAnimPlayableBriskBehaviour::PlayPlayableGraph(int stateID) {
    const auto found = std::ranges::find(playableAnimationClip, stateID, &PlayableAnimationClip::stateID);
    if (found == playableAnimationClip.end() || !found->animationClip) return false;
    Weigh(0);  // ends the current clip, so that even the same clip starts from its beginning
    m_CurrentPlayableAnimationClip = *found;
    m_CurrentPlayTime = m_CurrentBlendTime = 0;
    Weigh(1);
    return true;
}

void ActorAnimPlayableBriskBehaviour::Weigh(float weight) {
    if (!m_CurrentPlayableAnimationClip) return;
    auto* animator = GetComponent<Animator>();
    // A weight of 0 or below, which the blend may overshoot to, mixes in no clip and then forgets
    // the current one, so a further call does nothing.
    if (animator) animator->Mix(weight > 0 ? m_CurrentPlayableAnimationClip->animationClip : nullptr, weight);
    if (weight <= 0) m_CurrentPlayableAnimationClip.reset();
}

void ActorAnimPlayableBriskBehaviour::Update() {
    if (!m_CurrentPlayableAnimationClip) return;
    m_CurrentPlayTime += Time::delta();
    if (m_CurrentPlayTime <= m_CurrentPlayableAnimationClip->animationClip->length) return;
    // With blendScale 2 and frames of 0.1 s, the weight falls by 0.2 per update.
    m_CurrentBlendTime += m_CurrentPlayableAnimationClip->blendScale * Time::delta();
    Weigh(1 - m_CurrentBlendTime);
}

void ActorAnimPlayableBriskBehaviour::OnDisable() {
    Weigh(0);
}

bool ActorEntryAnimationSettings::EnableSpawnCamera(bool flag) {
    if (!SpawnCamera) return false;
    SpawnCamera->SetActive(flag);
    // The camera's own object is switched along with the rig. A rig without a camera still returns
    // true.
    if (auto* camera = SpawnCamera->GetComponentInChildren<Camera>(true)) camera->sceneObject().SetActive(flag);
    return true;
}

}  // namespace client
