#include "client/gui/effects/CSGUIEffect.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/core/Time.h"

namespace client {

bool CSGUIEffect::isPlaying() const {
    return mEffectPrt && mEffectPrt->IsVaildSafe();
}

// ---- playing and ending

void CSGUIEffect::PlayEffect(int id) {
    mMoveEffect = false;
    sceneObject().SetActive(true);
    End();
    EffectID = id;
    if (id != 0) Begin();
}

void CSGUIEffect::StopEffect(int) {
    EffectID = 0;
    End();
}

void CSGUIEffect::Begin() {
    mHasPlaying = true;
    CSGUIManager* manager = CSGUIManager::Instance();
    const Canvas* canvas = nullptr;
    if (manager)
        canvas = winLua ? manager->GetRenderLayerName(winLua.get(), winLua->CanvasIndex)
                        : manager->GetUICanvas(DefaultCanvasIndex).GetComponent<Canvas>();
    EffectObject* effect = EffectSystemLocator::effectManager->PlayUIEffectEx(
        EffectID, transform(), canvas ? canvas->sortingLayerName() : "CanvasBottom",
        SortOrder + (canvas ? canvas->sortingOrder() : 0), DefaultLayer, LifeTimeType::Once,
        eABLoadPriority::eBelowNormal);
    if (!effect) return End();
    effect->SetLocalScale(Vec3::one);
    mEffectPrt = effect->ThisWeakPtr();
    mEffectHandle = effect->Handle();
    if (winLua && !winLua->isVisible()) SetAttachActive(false);
}

void CSGUIEffect::End() {
    mMoving = mHasPlaying = false;
    if (isPlaying()) {
        EffectSystemLocator::effectManager->StopEffect(mEffectHandle);
    } else if (transform().childCount() > 0) {  // removes an effect object that is left over from an earlier use
        SceneObject& first = transform().Child(0).sceneObject();
        if (first.GetComponent<EffectObjectBase>()) Destroy(first);
    }
    mEffectPrt = nullptr;
    mEffectHandle = -1;
}

void CSGUIEffect::PlayEffectWithDelay(int id, float delay) {
    StartSequence(PlayLater(id, delay));
}
Sequence CSGUIEffect::PlayLater(int id, float delay) {
    co_await Seconds(delay);
    PlayEffect(id);
}

// ---- flying

void CSGUIEffect::PlayEffectMove(int id, float duration, bool arriveDestroy, float delay) {
    mMoveDuration = duration > 0 ? duration : 1;
    mArriveDestroy = arriveDestroy;
    PlayEffect(id);
    if (mDstPosition && isPlaying()) {
        mTime = 0;
        orgPostion = mEffectPrt->Object()->transform().position();
        mMoving = true;
    }
    StartSequence(StayAfter(mEffectHandle, delay));
}
Sequence CSGUIEffect::StayAfter(int handle, float delay) {
    co_await Seconds(delay);
    mMoveEffect |= handle == mEffectHandle;  // another effect may be playing by now
}

void CSGUIEffect::Update() {
    if (!mMoving || !isPlaying() || !mDstPosition) return;
    mTime += Time::delta();
    const float share = mTime / mMoveDuration;
    mEffectPrt->Object()->transform().SetPosition(Lerp(orgPostion, mDstPosition->position(), std::min(share, 1.0f)));
    if (share >= 1) Arrive();
}

void CSGUIEffect::Arrive() {
    const int id = EffectID;
    mMoving = false;
    const Ref<CSGUIWindowLua> window = winLua;
    const std::string event = mEventName;
    if (mArriveDestroy) StopEffect();
    if (window && !event.empty()) window->Call(event, id);  // last, since it may destroy this component
}

// ---- following the window's visibility

void CSGUIEffect::SetAttachActive(bool active) {
    if (isPlaying()) mEffectPrt->Object()->SetVisible(active);
}
void CSGUIEffect::RegisterListen() {
    if (winLua) winLua->m_OnVisible.AddUnique({this, &CSGUIEffect::SetAttachActive});
}
void CSGUIEffect::UnRegisterListen() {
    if (winLua) winLua->m_OnVisible.Remove({this, &CSGUIEffect::SetAttachActive});
}

void CSGUIEffect::Start() {
    if (!mHasPlaying && EffectID > 0) PlayEffect(EffectID);
}
void CSGUIEffect::OnEnable() {
    if (isPlaying() && !mMoveEffect) mEffectPrt->Object()->Resume();
    RegisterListen();
    if (winLua) SetAttachActive(winLua->isVisible());  // a deactivated window doesn't report that it is hidden
}
void CSGUIEffect::OnDisable() {
    if (isPlaying()) mEffectPrt->Object()->Pause();
    UnRegisterListen();
}
void CSGUIEffect::OnDestroy() {
    UnRegisterListen();
    if (isPlaying()) End();  // returns the effect to its pool before the parent destroys it
}

}  // namespace client
