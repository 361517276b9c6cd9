// Where a story takes the player.
#pragma once

namespace client {

// LATER: stories and rides, which read this at their end.
struct StorySystem {
    static inline bool m_IsPlayJump = false;  // he leaps through the air
    static bool IsPlayJump() { return m_IsPlayJump; }

    static inline float toX = 0, toZ = 0;
    static inline int toDir = -1, m_CamYaw = -1;  // -1: as they are

    static void SetJumpPositon(int dir, float x, float z, int camYaw) {
        toX = x;
        toZ = z;
        toDir = dir;
        m_CamYaw = camYaw;
    }
};

}  // namespace client
