// Small fixed settings and asset types that don't belong to any table.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

// The default behaviours of entities, as ids of action graphs.
struct eDefaultActionBehaviors {
    static inline int deadID = 1;
    static inline int reliveID = 2;
    static inline int getHitID = 10;
    static inline int disappearID = 20;
    static inline int walkID = 100;
    static inline int walkTrapID = 104;
    static inline int walkPlayerID = 105;
    static inline int serverNPCIdleID = 2001;
    static inline int serverNPCTurnaroundID = 2101;
    static inline int playerIdleID = 3001;
};

struct RedNameThreshold {
    static inline int redNameMin = 5;
    static inline int redNameMax = 100;
};

// Replaces clips of a creature's animation set. Each clip with an even index is replaced by the one after it; an
// unpaired last clip is ignored.
class AnimationClipList : public Asset {
public:
    std::vector<Strong<Asset>> m_AnimationClips;

    // Maps each original clip to its replacement. Built on first use; later changes of the list have no effect.
    const std::unordered_map<const Asset*, Strong<Asset>>& animationClipLookup() {
        if (m_AnimationClipLookup) return *m_AnimationClipLookup;
        m_AnimationClipLookup.emplace();
        for (size_t i = 0; i + 1 < m_AnimationClips.size(); i += 2)
            if (m_AnimationClips[i]) (*m_AnimationClipLookup)[m_AnimationClips[i].get()] = m_AnimationClips[i + 1];
        return *m_AnimationClipLookup;
    }

    BOOST_DESCRIBE_CLASS(AnimationClipList, (Asset), (m_AnimationClips), (), ())

private:
    std::optional<std::unordered_map<const Asset*, Strong<Asset>>> m_AnimationClipLookup;
};

class FMTColorTagConfig : public Asset {
    BOOST_DESCRIBE_CLASS(FMTColorTagConfig, (Asset), (), (), ())
};
class FMTColorTagConfigData : public Asset {
    BOOST_DESCRIBE_CLASS(FMTColorTagConfigData, (Asset), (), (), ())
};

}  // namespace client
