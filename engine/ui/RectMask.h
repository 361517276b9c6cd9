// Hides everything below its object that is outside of its rectangle.
#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

class RectMask : public Component, public RectListener {
public:
    void OnEnable() override;
    void OnDisable() override;
    void RectChanged() override;

    BOOST_DESCRIBE_CLASS(RectMask, (Component), (), (), ())
};

}  // namespace engine
