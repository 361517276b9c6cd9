// Bars that move to their value: health, loading, casting. They are shown and hidden by their scale.
//
//     bar.Value(100);
//     bar.Animate(40, 0);                           // to 40 of `Max`, at `Speed` bars a second
//     bar.Fade(eFading::eOut, 0.5f, 1.5f, 0);       // fades out after 1.5 seconds
//
// CSGUIProgressbarMultiLayer has a second, slow layer that follows later and shows how much a hit has taken.
#pragma once

#include "client/Common.h"
#include "engine/core/SavedEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"

namespace client {

enum class eFading { eNone = 0, eIn = 1, eOut = 2 };
enum class eSpeedType { eFast = 0, ESlow = 1 };
BOOST_DESCRIBE_ENUM(eSpeedType, eFast, ESlow)

class CSGUIProgressbarBase : public Component {
public:
    float Speed = 1;  // whole bars a second
    int Max = 100;
    Ref<Text> progressText;
    Ref<CanvasGroup> AlphaController;  // if null, the bar can't fade
    float ProgressTextValue = 0;
    SavedEvent OnAnimateFinish;
    eSpeedType speedType = eSpeedType::eFast;  // ESlow: the slow layer of a multi-layer bar

    std::function<void()> OnFadeoutFinish;  // called after every fade, in or out
    std::function<void(Text* text, float share, float textValue)> OnValueChanged;

    int Value() const { return _value; }  // -1: never set
    virtual void SetValue(int value);
    // Moves the bar to a value; the first value is set without animation. With a delay of -1, the slow layer of a
    // multi-layer bar uses its own delay.
    virtual void Animate(int targetValue, float delay);
    virtual void AnimateDuation(int start, int end, float duration);
    virtual void ReverseProcess() { SetValue(100); }
    void Stop() { SetEnabled(false); }
    // Sets a function that is called when the value has fallen and the slow layer has reached it, too.
    virtual void SetSlowBarProcessFinishedDelegate(std::function<void()> call) { m_SlowFinished = std::move(call); }

    void Fade(eFading type, float dur, float delay, float targetValue);
    void CancelFadeout();
    eFading IsFading() const { return m_Fading; }
    void ShowSelf();
    void HideSelf();
    void Forget();  // clears the value and the callbacks, for the next use from a pool
    bool isVisible() const { return m_IsVisible; }

    void Start() override { UpdateProgressbar(); }
    void Update() override;
    void OnDestroy() override { m_FadeTween.Kill(); }

    BOOST_DESCRIBE_CLASS(CSGUIProgressbarBase, (Component),
                         (Speed, Max, progressText, AlphaController, ProgressTextValue, OnAnimateFinish, speedType,
                          Value, SetValue, Animate),
                         (), ())

protected:
    virtual void UpdateProgressbar() {}

private:
    void Begin(int end, float from, float delta);
    void Arrive(int end, bool rises);
    void OnFadeComplete();

    int _value = -1, AnimationEndValue = 0;
    float AnimationValue = 0, AnimationDeltaValue = 0, AnimationDelay = 0, AnimationDelayDelta = 0;
    bool m_IsVisible = false;
    eFading m_Fading = eFading::eNone;
    Tween m_FadeTween;
    std::function<void()> m_SlowFinished;
};

class CSGUIProgressbar : public CSGUIProgressbarBase {
public:
    Ref<UIImage> progressImage;
    Strong<Sprite> progressSprite, fullSprite;

    void SetFullMode(bool full);
    void SetProgressImage(Sprite* sprite);

    BOOST_DESCRIBE_CLASS(CSGUIProgressbar, (CSGUIProgressbarBase),
                         (progressImage, progressSprite, fullSprite, SetFullMode), (), ())

protected:
    void UpdateProgressbar() override;
};

class CSGUIProgressbarMultiLayer : public CSGUIProgressbar {
public:
    Ref<CSGUIProgressbar> SubLayerCSGUIProgressbar;
    Ref<Text> indexText;
    float m_SubProgressbarDelay = 0;

    void SetIndex(int index);
    void SetValue(int value) override;
    void Animate(int targetValue, float delay) override;
    void AnimateDuation(int start, int end, float duration) override;
    void ReverseProcess() override;
    void SetSlowBarProcessFinishedDelegate(std::function<void()> call) override;
    void Awake() override;

    BOOST_DESCRIBE_CLASS(CSGUIProgressbarMultiLayer, (CSGUIProgressbar),
                         (SubLayerCSGUIProgressbar, indexText, m_SubProgressbarDelay), (), ())
};

}  // namespace client
