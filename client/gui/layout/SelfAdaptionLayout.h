// Elements that share a row or a column. Each gets `Range` percent of it or, if the ranges add up to more than 100, a
// share in proportion to its range.
#pragma once

#include "client/Common.h"
#include "engine/ui/RectTransform.h"

namespace client {

class SelfAdaptionLayoutChild : public Component {
public:
    float Range = 50;
    BOOST_DESCRIBE_CLASS(SelfAdaptionLayoutChild, (Component), (Range), (), ())
};

class SelfAdaptionLayoutParent : public Component {
public:
    enum SelfAdaptionLayoutModeEnum { Horizontal = 1, Vertical = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(SelfAdaptionLayoutModeEnum, Horizontal, Vertical)

    // Init fills `Children` with all active SelfAdaptionLayoutChild components below this object.
    bool AutoCollection = true;
    std::vector<Ref<SelfAdaptionLayoutChild>> Children;
    SelfAdaptionLayoutModeEnum ModeEnum = Horizontal;

    void Init();
    void Resize();

    void Awake() override { Init(); }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(SelfAdaptionLayoutParent, (Component), (AutoCollection, Children, ModeEnum, Init, Resize), (),
                         ())

private:
    Vec2 lastSize_ = {};
};

}  // namespace client
