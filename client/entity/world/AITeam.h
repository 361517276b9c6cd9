// The creatures that fight on the local player's side and share their targets.
#pragma once

#include "client/entity/creature/Creature.h"
#include "engine/core/Lists.h"

namespace client {

class AITeam {
public:
    // Only the player's team (EntityDefines::AIGroupPlayer) keeps members.
    static void Register(int teamID, Creature& creature) {
        if (teamID == EntityDefines::AIGroupPlayer && !Contains(m_Members, Ref<Creature>(&creature)))
            m_Members.push_back(&creature);
    }
    static void UnRegister(int teamID, Creature& creature) {
        if (teamID == EntityDefines::AIGroupPlayer) std::erase(m_Members, Ref<Creature>(&creature));
    }
    static const std::vector<Ref<Creature>>& Members() { return m_Members; }

private:
    static inline std::vector<Ref<Creature>> m_Members;
};

}  // namespace client
