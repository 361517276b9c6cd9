// Elements that keep their size or position relative to the screen.
#pragma once

#include "client/Common.h"
#include "engine/core/TransformClaim.h"
#include "engine/ui/RectTransform.h"

namespace client {

// Scales its object with the screen size.
class UIAdaption : public Component {
public:
    Vec2 orgSize{1280, 720};  // the screen size it was designed for
    float minValue = 0.4f;
    bool isCaculateMin = false;  // true: uses the smaller of the horizontal and vertical factor; false: the larger one

    void Adaption();
    void Awake() override { mSize = ScaleClaim::Own(transform()).xy(); }
    void Start() override { Adaption(); }

    BOOST_DESCRIBE_CLASS(UIAdaption, (Component), (orgSize, minValue, isCaculateMin, Adaption), (), ())

private:
    Vec2 mSize;
};

// Keeps its position as a share of the screen's width and height.
class UILocation : public Component {
public:
    Vec2 orgSize{1280, 720};

    void Location();
    void Awake() override { rateXY = transform().localPosition().xy() / orgSize; }
    void Start() override { Location(); }

    BOOST_DESCRIBE_CLASS(UILocation, (Component), (orgSize, Location), (), ())

private:
    Vec2 rateXY;
};

}  // namespace client
