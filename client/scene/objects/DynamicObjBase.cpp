#include "client/scene/objects/DynamicObjBase.h"

#include "client/scene/live/MapManager.h"
#include "engine/animation/Animation.h"
#include "engine/core/Time.h"

namespace client {

void DynamicObjBase::Awake() {
    wasHidden_ = _activeObj;
    if (_index > 0) MapManager::Instance().AddTriggerredObj(*this);
}

void DynamicObjBase::OnDestroy() {
    if (_index > 0 && MapManager::hasInstance()) MapManager::Instance().RemoveTriggerredObj(*this);
}

void DynamicObjBase::Update() {
    if (!_activeObj) return;
    _passTime += Time::delta();
    if (_removeTime <= _passTime) SetObjActive(false);
}

void DynamicObjBase::SetObjActive(bool active) {
    if (_activeObj == active) return;
    _activeObj = active;
    _passTime = 0;
    if (!active) return DestroyObj();
    sceneObject().SetActive(true);
}

void DynamicObjBase::DestroyObj() {
    for (Transform* child : transform().children()) Destroy(child->sceneObject());
}

void SceneAnimationObj::SetObjActive(bool active) {
    auto* animation = GetComponent<Animation>();
    if (!animation || animation->IsPlaying() == active) return;
    if (active)
        animation->Play();
    else
        animation->Stop();
}

bool SceneAnimationObj::IsObjActive() const {
    const auto* animation = GetComponent<Animation>();
    return sceneObject().activeSelf() && animation && animation->IsPlaying();
}

}  // namespace client
