#include "client/debug/preview/MMapViewer.h"

#include "client/render/DebugLines.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"
#include "engine/files/Gzip.h"

namespace client {

constexpr size_t cellSize = 14;

void MMapViewer::LoadFromFile(const std::string& path) {
    Read(ReadFile(path));
}

// The sizes come from the file: no more cells than its packed bytes can hold, which grow at most 1,032 times.
void MMapViewer::Read(ByteView file) {
    BinaryReader in(file, "grid of cells");
    in.Read<int32_t>();
    const int width = in.Read<int32_t>(), height = in.Read<int32_t>();
    in.Read<int32_t>();
    const int32_t packedSize = in.Read<int32_t>();
    in.Seek(52);
    if (width < 0 || height < 0 || packedSize < 0) throw FormatError("a grid of cells has a negative size");
    const uint64_t size = uint64_t(width) * uint64_t(height) * cellSize;
    if (size > uint64_t(packedSize) * 1032) throw FormatError("a grid of cells is larger than its bytes can be");
    const Bytes plain = UnpackZlib(in.ReadBytes(size_t(packedSize)), size_t(size));
    if (plain.size() < size) throw FormatError("a grid of cells ends early");
    LogWarning("{} {} {} {}", width, height, plain.size(), plain.size());

    std::vector<int16_t> cells(size_t(width) * size_t(height));
    BinaryReader records(plain, "grid of cells");
    for (size_t i = 0; i < cells.size(); ++i) {
        records.Seek(i * cellSize + 4);
        cells[i] = records.Read<int16_t>();
    }
    moveable_index_ = std::move(cells);
    width_ = width;
    height_ = height;
}

void MMapViewer::Update() {
    for (size_t i = 0; i < moveable_index_.size(); ++i) {
        if (moveable_index_[i] == 0) continue;
        const float column = float(i % size_t(width_)), row = float(i / size_t(width_));
        DebugLines::Box({column + 0.5f, 0, row + 0.5f}, {}, Vec3::one, Color::green);
    }
}

}  // namespace client
