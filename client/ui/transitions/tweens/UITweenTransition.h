// A transition with several simultaneous movements, each an asset that windows share. When it is stopped, the element
// returns to its original state.
#pragma once

#include "client/ui/transitions/UITransition.h"
#include "client/ui/transitions/tweens/UIElementTweens.h"
#include "engine/core/Asset.h"

namespace client {

class UITweenTransitionConfig : public Asset {
public:
    eTweenType TweenType = eTweenType::eNone;
    Ease TweenEase = Ease::OutQuad;
    float TweenDuration = 0.5f;
    Vec3 TweenValue;  // start of an entry or end of an exit; for eMove see GetOffsetPosition
    BOOST_DESCRIBE_CLASS(UITweenTransitionConfig, (Asset), (TweenType, TweenEase, TweenDuration, TweenValue), (), ())
};

struct UITweenTransitionData {
    Strong<UITweenTransitionConfig> Config;
    float Delay = 0;
};
BOOST_DESCRIBE_STRUCT(UITweenTransitionData, (), (Config, Delay))

class UITweenTransition : public UITransition {
public:
    std::vector<UITweenTransitionData> m_DataEntry, m_DataExit;

    // Returns the delay and duration of the last entry in `m_DataExit`, in seconds, even if another entry takes longer.
    float killTime() const override { return killTime_; }
    void Initialize();
    void EntryTransition() override;
    void ExitTransition() override;
    void StopTransition() override;
    void MoveHome(const Vec2& by, const Vec2& grown) override;
    void OnEntryTransition(int index) { Move(m_DataEntry, index, true); }
    void OnExitTransition(int index) { Move(m_DataExit, index, false); }
    void StopTween();
    // Converts the position in a config. If x or y lies between -5 and 5 and isn't 0, the position is relative to the
    // element's place, and such a number is a share of the element's size. Otherwise the position is absolute.
    Vec3 GetOffsetPosition(const Vec3& config) const;

    void Awake() override {
        if (!m_DataEntry.empty() || !m_DataExit.empty()) Initialize();
    }
    void OnDestroy() override { StopTween(); }

    BOOST_DESCRIBE_CLASS(UITweenTransition, (UITransition),
                         (m_DataEntry, m_DataExit, OnEntryTransition, OnExitTransition, StopTween), (), ())

private:
    void Move(const std::vector<UITweenTransitionData>& list, int index, bool isEntry);
    Vec3 Initial(eTweenType kind) const;

    std::optional<UIElementTweens> element_;
    std::vector<std::pair<eTweenType, Vec3>> initial_;  // original value of each property that changes
    Vec3 initialSize_;
    struct Runner {
        Tween tween;
        eTweenType homeward = eTweenType::eNone;  // for an entry, the property that it animates; for an exit, eNone
    };
    std::vector<Runner> m_Runner;
    float killTime_ = 0;
};

}  // namespace client
