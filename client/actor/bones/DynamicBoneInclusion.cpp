#include "client/actor/bones/DynamicBoneInclusion.h"

namespace client {

void DynamicBoneInclusion::SetupParticles() {
    SpringChainBuilder made{.endLength = m_EndLength, .endOffset = WorldEndOffset()};
    for (const BonePath& each : m_Inclusions)
        if (each.root && each.path.empty())
            made.AddTree(*each.root);
        else if (each.root)
            made.AddPath(*each.root, each.path);
    TakePoints(made);
    for (SpringPoint& each : m_Particles) each.m_Friction = 0;
}

bool DynamicBoneInclusion::Swings() const {
    return DynamicBoneRuntimeConfig::enableUpdateGlobal && m_EnableUpdate && DynamicBone::Swings();
}

}  // namespace client
