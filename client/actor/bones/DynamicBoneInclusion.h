// A DynamicBone that only moves the listed bones. It is switched off for models that are far away or drawn in low
// quality.
#pragma once

#include "client/actor/bones/DynamicBone.h"

namespace client {

class DynamicBoneInclusion : public DynamicBone {
public:
    struct BonePath {
        Ref<Transform> root;
        // the bones that swing, from the root outwards; empty: all bones below the root
        std::vector<Ref<Transform>> path;
        BOOST_DESCRIBE_CLASS(BonePath, (), (root, path), (), ())
    };
    std::vector<BonePath> m_Inclusions;
    bool m_EnableUpdate = true;

    void SetupParticles() override;

    BOOST_DESCRIBE_CLASS(DynamicBoneInclusion, (DynamicBone), (m_Inclusions, m_EnableUpdate), (), ())

protected:
    bool Swings() const override;
};

// Component of the local player's model. Its static field switches all DynamicBoneInclusion components on or off.
class DynamicBoneRuntimeConfig : public Component {
public:
    static inline bool enableUpdateGlobal = true;  // false: none of the DynamicBoneInclusion components moves its bones
    bool enableUpdate = false;
    BOOST_DESCRIBE_CLASS(DynamicBoneRuntimeConfig, (Component), (enableUpdateGlobal, enableUpdate), (), ())
};

}  // namespace client
