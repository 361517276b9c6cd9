// Swings only the bones that it lists. Models that are far away or drawn simply switch it off.
#pragma once

#include "client/actor/bones/DynamicBone.h"

namespace client {

class DynamicBoneInclusion : public DynamicBone {
public:
    struct BonePath {
        Ref<Transform> root;
        std::vector<Ref<Transform>> path;  // from the root outwards; none: all below it
        BOOST_DESCRIBE_CLASS(BonePath, (), (root, path), (), ())
    };
    std::vector<BonePath> m_Inclusions;
    bool m_EnableUpdate = true;

    void SetupParticles() override;

    BOOST_DESCRIBE_CLASS(DynamicBoneInclusion, (DynamicBone), (m_Inclusions, m_EnableUpdate), (), ())

protected:
    bool Swings() const override;
};

// The player's figure has one; the settings write the first value.
class DynamicBoneRuntimeConfig : public Component {
public:
    static inline bool enableUpdateGlobal = true;  // for all inclusions
    bool enableUpdate = false;
    BOOST_DESCRIBE_CLASS(DynamicBoneRuntimeConfig, (Component), (enableUpdateGlobal, enableUpdate), (), ())
};

}  // namespace client
