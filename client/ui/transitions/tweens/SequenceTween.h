// A column in which what is shown always fills the first places: tasks, buffs, notices.
//
//     first.sceneObject().SetActive(true);      // flies from `FixedAniPos` to the next free place
//     second.sceneObject().SetActive(false);    // those after it close the gap
#pragma once

#include "client/ui/transitions/tweens/UIElementTweens.h"

namespace client {

class SequenceTweenController;

class SequenceTween : public Component {
public:
    Ref<SequenceTweenController> S_Controller;
    eTweenType EnableTweenType = eTweenType::eNone;  // only eMove moves
    Ease EnableTweenEase = Ease::OutQuad;
    float EnableTweenDuration = 0.5f, EnableTweenDelay = 0;
    bool IsEnableApha = false;  // it fades in
    float AphaDuration = 2;

    void Init();
    const Vec2& DefaultLocalPosition() const { return home_; }
    void SetAnchoredPosition(const Vec2& pos);
    // Without a movement it goes back to where its template has it.
    virtual void PlayTransition(const Vec2& target, bool ani);
    virtual void StopTransition() { mEnableTweener.Kill(); }

    void Awake() override { Init(); }
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override { StopTransition(); }

    BOOST_DESCRIBE_CLASS(SequenceTween, (Component),
                         (S_Controller, EnableTweenType, EnableTweenEase, EnableTweenDuration, EnableTweenDelay,
                          IsEnableApha, AphaDuration),
                         (), ())

private:
    Vec2 home_;
    Ref<CanvasGroup> _canvasGroup;
    Tween mEnableTweener;
    bool m_hasInit = false, _onEnable = true;
    float _AphaDuration = 0;  // of the fade that runs
};

class SequenceTweenController : public Component {
public:
    std::vector<Ref<SequenceTween>> LookupList;  // their places are the column's
    Vec2 FixedAniPos;
    bool enableFixedPosition = true;

    void Register(SequenceTween& ST);
    void UnRegister(SequenceTween& ST);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(SequenceTweenController, (Component), (LookupList, FixedAniPos, enableFixedPosition), (), ())

private:
    std::vector<Ref<SequenceTween>> _curList;  // in the order in which they came
    std::vector<Vec2> _lookupPosition;
};

}  // namespace client
