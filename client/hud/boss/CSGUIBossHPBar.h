// The health bar of a boss, divided into slices of different colours. One slider shows the current slice, one behind it
// the next, a slow one the health that was just lost, and a number how many slices are left.
//
//     bar.InitValue(9000, 9000, 30);
//     bar.SetValue(8200, 9000, false, 0, true);      // the bar moves to the new value; losses shake it
#pragma once

#include "client/Common.h"
#include "engine/core/SavedEvent.h"
#include "engine/math/Curve.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/Slider.h"

namespace client {

class CSGUIBossHPBar : public Component {
public:
    ControlEvent<std::string> m_OnCountChange;  // fired with the formatted number of slices that are left
    // sprites of successive slices; used again from the first if there are more slices
    std::vector<Strong<Sprite>> progressBarSprite;
    Ref<Slider> m_Top, m_Slow, m_Bottom;
    Ref<SceneObject> m_HpCount;  // shows how many slices are left; pulses when the number falls
    // The bar moves faster for larger losses. Its speed in slices a second: when all remaining health is lost at once,
    // and the minimum.
    float m_HPDeltaMaxPercent = 50, m_HPDeltaMinPercent = 2;
    AnimationCurve m_HandleAlphaCurve;  // the handle's alpha, over the fill of the current slice
    std::string m_CountFormat = "x{0}";
    float m_ShakeDuration = 0.1f, m_ShakeStrength = 100;
    int m_ShakeVibrato = 10, m_ShakeRandomness = 90;
    Ref<RectTransform> m_ShakeRoot;
    int testMax = std::numeric_limits<int>::max(), testValue = 0;

    void InitValue(double val, double maxVal, int slices);
    // Moves the bar to a new value. With `isSpeed`, it moves by at least `speedVal` / (number of slices) slices a
    // second. With `isShock`, the bar shakes if the value falls.
    void SetValue(double val, double maxVal, bool isSpeed, double speedVal, bool isShock);
    void Test() { SetValue(testValue, testMax, false, 100, false); }
    void TestShake();
    int HpCount() const { return HpCount_; }

    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(CSGUIBossHPBar, (Component),
                         (m_OnCountChange, progressBarSprite, m_Top, m_Slow, m_Bottom, m_HpCount, m_HPDeltaMaxPercent,
                          m_HPDeltaMinPercent, m_HandleAlphaCurve, m_CountFormat, m_ShakeDuration, m_ShakeStrength,
                          m_ShakeVibrato, m_ShakeRandomness, m_ShakeRoot, testMax, testValue, InitValue, SetValue, Test,
                          TestShake),
                         (), ())

private:
    enum class Direction { None = 0, Increase = 1, Decrease = 2 };
    double sliceHP() const { return m_MaxHP / m_Slices; }
    int SlicesLeft() const;
    float TopFill() const;
    void Run();
    void UpdateValue();
    void UpdateCountText();
    void UpdateHpTextAni();
    void UpdateShockAni(const std::vector<Variant>& = {});
    void RemainAnimation();
    void ShowHandle(const Ref<CanvasGroup>& handle, float fill) const;

    // rest_: fraction of a health point, carried over to the next frame
    double m_CurrentHP = 0, m_TargetHP = 0, m_MaxHP = 0, m_HPSpeed = 1, rest_ = 0;
    int m_Slices = 100, HpCount_ = 100;
    Direction m_Direction = Direction::None;
    Ref<UIImage> m_TopImage, m_SlowImage, m_BottomImage;
    Ref<CanvasGroup> m_HandleImageCanvasGroup, m_SlowHandleImageCanvasGroup;
    Tween m_Tweener, m_HpNumTweener;
};

}  // namespace client
