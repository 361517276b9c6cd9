// Things that fade or grow in each time they are switched on, by values that many share.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"

namespace client {

class UITransitionDOTweenConfig : public Asset {
public:
    Vec3 fromValue;  // an alpha is x
    float duration = 1, delay = 0;
    Ease easeFunc = Ease::OutQuad;
    Vec3 toValue;
    std::string desc;  // for its authors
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
    virtual Tween Begin() = 0;  // from the one value to the other

private:
    Tween m_Tweener;
};

class UITransitionDOTweenCanvasGroupAlpha : public EnableTween {
public:
    Ref<CanvasGroup> target;  // its object's own, if the template names none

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
