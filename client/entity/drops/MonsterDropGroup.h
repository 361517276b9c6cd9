// What one monster lets fall: after a while its drops leave it one by one, onto rings around it.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

class MonsterDropGroup {
public:
    MonsterDropGroup(int64_t monster, const Vec3& place, float dropRadius, float delay, int64_t drop);

    int64_t handle() const { return handle_; }
    void Add(int64_t drop) { drops.push_back(drop); }
    bool Update();  // true: it has none left

private:
    void Release(int64_t drop);

    int64_t handle_;  // the monster's
    Vec3 position;
    std::vector<int64_t> drops;
    double duetime;  // unscaled
    float dropRadius, m_TimePassed = 0;
    size_t m_DropIndex = 0;
    std::vector<Vec3> m_TempPosList;  // laid out for those that it has at first
};

}  // namespace client
