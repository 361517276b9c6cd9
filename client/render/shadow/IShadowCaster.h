// What creatures and the shadows on the ground know of each other.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

// Hears whether shadows are being projected: `ShadowMgr::Instance()->AddShadowCaster(*this)`.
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
// Answers false when there is room for no more.
using ShadowNodeVisitor = std::function<bool(const RoundShadow&)>;

}  // namespace client
