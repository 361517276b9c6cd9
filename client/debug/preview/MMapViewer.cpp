#include "client/debug/preview/MMapViewer.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"
#include "engine/files/Gzip.h"
#include "engine/render/Material.h"
#include "engine/render/Render.h"

namespace client {

constexpr size_t cellSize = 14;

void MMapViewer::LoadFromFile(const std::string& path) {
    Read(ReadFile(path));
}

// Reads a grid. Its sizes come from the file, so they are checked against the packed data, which can grow by a factor
// of 1,032 at most.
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
    places_.clear();
    for (size_t i = 0; i < moveable_index_.size(); ++i)
        if (moveable_index_[i] != 0)
            places_.push_back(Matrix4::TRS({float(i % size_t(width)) + 0.5f, 0, float(i / size_t(width)) + 0.5f},
                                           Quat::identity, Vec3::one));
}

// Returns the edges of a box with sides of one metre.
static Strong<Mesh> WireBox() {
    Strong<Mesh> mesh = MakeAsset<Mesh>();
    std::vector<Vec3> corners;
    std::vector<int> edges;
    for (int i = 0; i < 8; ++i) {
        corners.push_back(Vec3{float(i & 1), float(i >> 1 & 1), float(i >> 2)} - Vec3::one * 0.5f);
        for (int axis : {1, 2, 4})
            if (!(i & axis)) edges.insert(edges.end(), {i, i | axis});
    }
    mesh->topology = Topology::Lines;
    mesh->SetPositions(std::move(corners));
    mesh->SetTriangles(std::move(edges));
    return mesh;
}

void MMapViewer::Update() {
    if (places_.empty()) return;
    static const Strong<Mesh> box = WireBox();
    static const Strong<Material> material = MakeAsset<Material>(Shader::Find("Color"));
    material->SetColor("_Color", Color::green);
    constexpr size_t most = 1020;  // number of boxes per draw call
    for (size_t i = 0; i < places_.size(); i += most)
        Render::DrawMeshInstanced(*box, 0, *material,
                                  std::span(places_).subspan(i, std::min(most, places_.size() - i)));
}

}  // namespace client
