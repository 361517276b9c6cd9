// The drops of one monster. After a delay they are released one by one and placed on rings around the monster.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

class MonsterDropGroup {
public:
    MonsterDropGroup(int64_t monster, const Vec3& place, float dropRadius, float delay, int64_t drop);

    int64_t handle() const { return handle_; }
    void Add(int64_t drop) { drops.push_back(drop); }
    bool Update();  // releases the next drop when it is due; returns true when all have been released

private:
    void Release(int64_t drop);

    int64_t handle_;  // handle of the monster
    Vec3 position;
    std::vector<int64_t> drops;
    double duetime;  // when the first drop is released, in unscaled seconds
    float dropRadius, m_TimePassed = 0;
    size_t m_DropIndex = 0;
    // positions of the drops relative to the monster, computed when the first one appears
    std::vector<Vec3> m_TempPosList;
};

}  // namespace client
