// Does the same as UIRenderOrder, under the name that maps and effects use.
#pragma once

#include "client/common/components/MeshEffects.h"

namespace client {

class RenderOrder : public UIRenderOrder {
    BOOST_DESCRIBE_CLASS(RenderOrder, (UIRenderOrder), (), (), ())
};

}  // namespace client
