// Single elements that keep their share of a screen of any size.
#pragma once

#include "client/Common.h"
#include "engine/core/TransformClaim.h"
#include "engine/ui/RectTransform.h"

namespace client {

// Grows and shrinks with the screen.
class UIAdaption : public Component {
public:
    Vec2 orgSize{1280, 720};  // the screen that it was made for
    float minValue = 0.4f;
    bool isCaculateMin = false;  // by the side that grew less

    void Adaption();
    void Awake() override { mSize = ScaleClaim::Own(transform()).xy(); }
    void Start() override { Adaption(); }

    BOOST_DESCRIBE_CLASS(UIAdaption, (Component), (orgSize, minValue, isCaculateMin, Adaption), (), ())

private:
    Vec2 mSize;
};

// Stays at its share of width and height.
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
