// The file of a map's tile grid: the height of the ground and the area id of each walkable cell. Little-endian:
//
//     int32 version: 0, 1 or 2001
//     float32 cell side, int32 columns (along x), int32 rows (along z), int32 walkable cells, int32 n, then n times
//         0, 1:  int32 column, float32 height, int32 row, (only 0: int32 unused,) int32 area
//         2001:  int32 column, int32 first row, int32 area, int32 cells along z, int32 number of heights, the heights:
//                one for all cells, or one for each
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"

namespace client {

struct ASNodeInfo {
    int x = 0;
    float y = 0;
    int z = 0, areaID = 0;
};

class ASNodeInfoList {
public:
    static constexpr int FileVersion = 1;
    static constexpr int LineSectionFileContentVersion = 2001;
    static constexpr int64_t maxCells = 1 << 24;

    float unitLength = 1;
    int numCol = 0, numRow = 0, walkableNum = 0;
    std::vector<ASNodeInfo> nodeArray;

    // Reads the file. Throws if the data is damaged. An unknown newer version is logged and leaves the grid empty.
    void Read(ByteView bytes, const std::string& name);
    // Writes version 2001. If `nodeArray` is sorted by column, then by row, it takes about a third of the space of
    // version 1.
    Bytes Write() const;

private:
    void ReadSize(BinaryReader& in);
    void ReadNodes(BinaryReader& in, bool hasUnused);
    void ReadLineSections(BinaryReader& in);
};

}  // namespace client
