// Parts of an effect that change the model it is played on.
#pragma once

#include "client/Common.h"
#include "client/effects/material/IAddonEnableData.h"
#include "engine/core/Component.h"

namespace client {

class EM_AddonBriskBehaviour : public Component {
public:
    virtual void EnableAddon(const std::shared_ptr<IAddonEnableData>& bindData) = 0;
    virtual void DisableAddon() = 0;
    BOOST_DESCRIBE_CLASS(EM_AddonBriskBehaviour, (Component), (), (), ())
};

}  // namespace client
