// Assigns positions to showcases, far below the world and 200 metres apart.
//
//     Vec3 place;
//     int chunk = CSGUI3DShowCaseManager::Instance()->GetChunk(place);     // the first: (-200, -200, -200)
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class CSGUI3DShowCaseManager : public SharedSingletonBehaviour<CSGUI3DShowCaseManager> {
public:
    int m_chunkSize = 200;
    Vec3 m_chunkPos{-200, -200, -200};

    // Reserves the first free position until ClearChunk() is called.
    int GetChunk(Vec3& position) {
        auto free = std::find(m_usedChucks.begin(), m_usedChucks.end(), false);
        if (free == m_usedChucks.end()) free = m_usedChucks.insert(free, false);
        *free = true;
        const int index = int(free - m_usedChucks.begin());
        position = GetChunkPos(index);
        return index;
    }
    void ClearChunk(int index) { m_usedChucks.at(size_t(index)) = false; }
    Vec3 GetChunkPos(int index) const { return m_chunkPos - Vec3{float(index * m_chunkSize), 0, 0}; }

    BOOST_DESCRIBE_CLASS(CSGUI3DShowCaseManager, (Component), (m_chunkSize, m_chunkPos), (), ())

private:
    std::vector<bool> m_usedChucks;
};

}  // namespace client
