// Plays an effect of the effect table inside a window. It is drawn above the window's canvas, is hidden with the
// window, and can fly:
//
//     effect.PlayEffect(3750);
//     effect.PlayEffectMove(3751, 0.8f, true, 0);      // to `mDstPosition`, where it calls the window's `mEventName`
#pragma once

#include "client/gui/effects/UIEffect.h"
#include "engine/math/Vec.h"

namespace client {

class CSGUIWindowLua;
class EffectPtr;

class CSGUIEffect : public UIEffect {
public:
    int EffectID = -1;  // if above 0, played at the start
    int SortOrder = 0;  // relative to the canvas
    Ref<CSGUIWindowLua> winLua;
    int DefaultCanvasIndex = 1;  // the canvas used if winLua is null
    int DefaultLayer = -1;       // -1: the effect's own layer
    Ref<Transform> mDstPosition;
    std::string mEventName;

    void PlayEffect(int id) override;
    void StopEffect(int index = 0) override;
    void PlayEffectWithDelay(int id, float delay);
    // Plays an effect and moves it to `mDstPosition` within `duration` seconds; 0 means one second. The effect pauses
    // while this object is inactive. It only continues if the object is activated again within `delay` seconds after
    // this call.
    void PlayEffectMove(int id, float duration, bool arriveDestroy, float delay);
    virtual void SetAttachActive(bool active);
    bool isPlaying() const;

    void Awake() override { RegisterListen(); }
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUIEffect, (UIEffect),
                         (EffectID, SortOrder, winLua, DefaultCanvasIndex, DefaultLayer, mDstPosition, mEventName,
                          PlayEffectWithDelay, PlayEffectMove),
                         (), ())

private:
    void RegisterListen();
    void UnRegisterListen();
    void Begin();
    void End();
    void Arrive();
    Sequence PlayLater(int id, float delay);
    Sequence StayAfter(int handle, float delay);

    std::shared_ptr<EffectPtr> mEffectPrt;
    int mEffectHandle = -1;
    bool mHasPlaying = false;
    bool mMoving = false, mArriveDestroy = false;
    // true once the `delay` of PlayEffectMove has passed. A paused effect then stays paused when the window is
    // activated again.
    bool mMoveEffect = false;
    float mTime = 0, mMoveDuration = 1;
    Vec3 orgPostion = {};
};

}  // namespace client
