// Sets the sorting layer and order of all renderers below its object, or, for UI, of a canvas on its object.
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
