// Listed paths of bones that swing.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class DynamicBoneInclusion : public Component {
public:
    BOOST_DESCRIBE_CLASS(DynamicBoneInclusion, (Component), (), (), ())
};

}  // namespace client
