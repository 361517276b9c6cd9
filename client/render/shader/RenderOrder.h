// Puts what lies below it before or behind other things: all renderers, or a canvas of its own.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class RenderOrder : public Component {
public:
    std::string sortingLayerName;
    int sortingOrder = 0;
    bool isUI = false;
    void Start() override;
    BOOST_DESCRIBE_CLASS(RenderOrder, (Component), (sortingLayerName, sortingOrder, isUI), (), ())
};

}  // namespace client
