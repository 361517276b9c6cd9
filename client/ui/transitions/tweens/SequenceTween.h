// A column whose active elements always fill the first places: tasks, buffs, notices.
//
//     first.sceneObject().SetActive(true);      // moves from `FixedAniPos` to the next free place
//     second.sceneObject().SetActive(false);    // the elements after it close the gap
#pragma once

#include "client/ui/transitions/tweens/UIElementTweens.h"

namespace client {

class SequenceTweenController;

class SequenceTween : public Component {
public:
    Ref<SequenceTweenController> S_Controller;
    eTweenType EnableTweenType = eTweenType::eNone;  // only eMove has an effect
    Ease EnableTweenEase = Ease::OutQuad;
    float EnableTweenDuration = 0.5f, EnableTweenDelay = 0;
    bool IsEnableApha = false;  // fades in when activated
    float AphaDuration = 2;

    void Init();
    bool hasInit() const { return m_hasInit; }
    const Vec2& DefaultLocalPosition() const { return home_; }
    void SetAnchoredPosition(const Vec2& pos);
    // Moves the element to `target`. Without `ani`, it returns to the template's position at once instead.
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
    float _AphaDuration = 0;  // seconds since the fade began
};

class SequenceTweenController : public Component {
public:
    // all elements of the column; their positions in the template are the places that the active ones fill
    std::vector<Ref<SequenceTween>> LookupList;
    Vec2 FixedAniPos;
    bool enableFixedPosition = true;

    void Register(SequenceTween& ST);
    void UnRegister(SequenceTween& ST);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(SequenceTweenController, (Component), (LookupList, FixedAniPos, enableFixedPosition), (), ())

private:
    std::vector<Ref<SequenceTween>> _curList;  // the active elements, in the order of their activation
    std::vector<Vec2> _lookupPosition;
};

}  // namespace client
