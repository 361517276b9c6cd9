#include "client/scene/ground/ASNodeInfoList.h"

#include "engine/core/Log.h"
#include "engine/files/BinaryWriter.h"

namespace client {

void ASNodeInfoList::Read(ByteView bytes, const std::string& name) {
    BinaryReader in(bytes, name);
    const int version = in.Read<int32_t>();
    if (version > FileVersion && version != LineSectionFileContentVersion) {
        LogError("File version not match {} {} {}", version, FileVersion, name);
        return;
    }
    ReadSize(in);
    if (version == LineSectionFileContentVersion)
        ReadLineSections(in);
    else
        ReadNodes(in, version == 0);
}

void ASNodeInfoList::ReadSize(BinaryReader& in) {
    unitLength = in.Read<float>();
    numCol = in.Read<int32_t>();
    numRow = in.Read<int32_t>();
    walkableNum = in.Read<int32_t>();
    if (!(unitLength > 0 && std::isfinite(unitLength)) || numCol < 0 || numRow < 0 ||
        int64_t(numCol) * numRow > maxCells)
        throw FormatError(
            fmt::format("{}: no grid can have {} columns and {} rows of {} m", in.name(), numCol, numRow, unitLength));
}

void ASNodeInfoList::ReadNodes(BinaryReader& in, bool hasUnused) {
    const uint32_t count = in.ReadCount(hasUnused ? 20 : 16);
    if (count == 0) return;
    nodeArray.reserve(count);
    for (uint32_t i = 0; i < count; ++i) {
        ASNodeInfo& node = nodeArray.emplace_back();
        node.x = in.Read<int32_t>();
        node.y = in.Read<float>();
        node.z = in.Read<int32_t>();
        if (hasUnused) in.Read<int32_t>();
        node.areaID = in.Read<int32_t>();
    }
    if (!in.AtEnd()) LogError("RawFile error {}", in.name());
}

void ASNodeInfoList::ReadLineSections(BinaryReader& in) {
    int64_t cellsLeft = int64_t(numCol) * numRow;
    nodeArray.reserve(size_t(std::clamp<int64_t>(walkableNum, 0, cellsLeft)));
    for (uint32_t i = in.ReadCount(20); i > 0; --i) {
        const int x = in.Read<int32_t>(), z = in.Read<int32_t>(), areaID = in.Read<int32_t>();
        const int count = in.Read<int32_t>();
        std::vector<float> heights(in.ReadCount(sizeof(float)));
        in.ReadArray(std::span(heights));
        if (count < 0 || (cellsLeft -= count) < 0 || (heights.size() != 1 && int64_t(heights.size()) != count))
            throw FormatError(fmt::format("{}: a run of {} cells with {} heights doesn't fit the grid of {} by {}",
                                          in.name(), count, heights.size(), numCol, numRow));
        for (int j = 0; j < count && z <= numRow - j; ++j)
            nodeArray.push_back({x, heights[heights.size() == 1 ? 0 : size_t(j)], z + j, areaID});
    }
}

Bytes ASNodeInfoList::Write() const {
    using Run = std::span<const ASNodeInfo>;
    std::vector<Run> runs;
    for (const ASNodeInfo& node : nodeArray) {
        const ASNodeInfo* last = runs.empty() ? nullptr : &runs.back().back();
        if (last && node.x == last->x && node.z == last->z + 1 && node.areaID == last->areaID)
            runs.back() = Run(runs.back().data(), runs.back().size() + 1);
        else
            runs.push_back(Run(&node, 1));
    }
    BinaryWriter out;
    out.Write<int32_t>(LineSectionFileContentVersion);
    out.Write<float>(unitLength);
    for (int value : {numCol, numRow, walkableNum, int(runs.size())}) out.Write<int32_t>(value);
    for (const Run& run : runs) {
        const bool isLevel = std::ranges::all_of(run, [&](const ASNodeInfo& node) { return node.y == run[0].y; });
        const size_t heights = isLevel ? 1 : run.size();
        for (int value : {run[0].x, run[0].z, run[0].areaID, int(run.size()), int(heights)}) out.Write<int32_t>(value);
        for (const ASNodeInfo& node : run.first(heights)) out.Write<float>(node.y);
    }
    return out.Take();
}

}  // namespace client
