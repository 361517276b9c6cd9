// Models that appear and disappear in a loop: wings, depending on whether their owner is visible, and models whose
// template has a RendererFaderAnimation.
#pragma once

#include "client/actor/slots/FaderAnimationBase.h"

namespace client {

class WingFaderAnimation : public FaderAnimationBase {
public:
    // Whenever the wing is due to appear again, `isWearerVisible` is called. If it returns false, the wing stays hidden
    // this time.
    void Initialize(const Times& times, std::function<bool()> isWearerVisible) {
        m_IsWearerVisible = std::move(isWearerVisible);
        FaderAnimationBase::Initialize(times);
    }
    AttachmentBehaviorRuntimeComponentType typeID() const override {
        return AttachmentBehaviorRuntimeComponentType::WingFader;
    }
    void OnDespawn() override {
        m_IsWearerVisible = nullptr;
        FaderAnimationBase::OnDespawn();
    }
    BOOST_DESCRIBE_CLASS(WingFaderAnimation, (FaderAnimationBase), (), (), ())

protected:
    bool GetVisible() const override { return m_IsWearerVisible && m_IsWearerVisible(); }

private:
    std::function<bool()> m_IsWearerVisible;
};

// Settings of a RendererFaderAnimation: how many milliseconds the model takes to appear, stays visible, takes to
// disappear and stays hidden.
class RendererFadeAnimationCfg : public Asset {
public:
    bool isLoop = true;
    int appearTime = 3000, showTime = 3500, disappearTime = 2000, hideTime = 5000;
    BOOST_DESCRIBE_CLASS(RendererFadeAnimationCfg, (Asset), (isLoop, appearTime, showTime, disappearTime, hideTime), (),
                         ())
};

class RendererFaderAnimation : public FaderAnimationBase {
public:
    bool isPlayInStart = true;
    Strong<RendererFadeAnimationCfg> fadeCfg;

    void Start() override;
    BOOST_DESCRIBE_CLASS(RendererFaderAnimation, (FaderAnimationBase), (isPlayInStart, fadeCfg), (), ())
};

}  // namespace client
