// Components that fade or scale their object each time it is activated. The settings are shared assets.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"

namespace client {

class UITransitionDOTweenConfig : public Asset {
public:
    Vec3 fromValue;  // x is the alpha of a fade
    float duration = 1, delay = 0;
    Ease easeFunc = Ease::OutQuad;
    Vec3 toValue;
    std::string desc;  // note by the author
    BOOST_DESCRIBE_CLASS(UITransitionDOTweenConfig, (Asset), (fromValue, duration, delay, easeFunc, toValue, desc), (),
                         ())
};

class EnableTween : public Component {
public:
    Strong<UITransitionDOTweenConfig> config;

    void OnEnable() override;
    void OnDisable() override { m_Tweener.Kill(); }

    BOOST_DESCRIBE_CLASS(EnableTween, (Component), (config), (), ())

protected:
    virtual Tween Begin() = 0;  // starts the tween from fromValue to toValue

private:
    Tween m_Tweener;
};

class UITransitionDOTweenCanvasGroupAlpha : public EnableTween {
public:
    Ref<CanvasGroup> target;  // defaults to the canvas group of this object

    BOOST_DESCRIBE_CLASS(UITransitionDOTweenCanvasGroupAlpha, (EnableTween), (target), (), ())

protected:
    Tween Begin() override;
};

class UITransitionDOTweenScale : public EnableTween {
public:
    BOOST_DESCRIBE_CLASS(UITransitionDOTweenScale, (EnableTween), (), (), ())

protected:
    Tween Begin() override;
};

}  // namespace client
