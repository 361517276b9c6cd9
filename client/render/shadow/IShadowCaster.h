// The interfaces between creatures and the shadows on the ground.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

// Notified when projected shadows are switched on or off. Registered with
// `ShadowMgr::Instance()->AddShadowCaster(*this)`.
class IShadowCaster {
public:
    virtual void OnProjectorShadowEnable(bool flag) = 0;

protected:
    ~IShadowCaster() = default;
};

// A round shadow under a creature.
struct RoundShadow {
    Vec3 position;
    float scale = 1;
    bool isVisible = true;
};
// Draws one round shadow. Returns false if no further shadow can be drawn.
using ShadowNodeVisitor = std::function<bool(const RoundShadow&)>;

}  // namespace client
