#include "engine/content/MeshData.h"

#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace engine {
namespace {

constexpr int32_t mark = 0x4853454d;  // "MESH"
constexpr int32_t version = 1;

template <class Data, class Visit>
void ForEachList(Data& data, Visit visit) {
    visit(data.positions);
    visit(data.normals);
    visit(data.tangents);
    visit(data.colors);
    for (auto& set : data.uvs) visit(set);
    visit(data.boneWeights);
    visit(data.boneIndices);
}

std::string Fault(const MeshData& data) {
    size_t corners = data.positions.size();
    bool even = true;
    ForEachList(data, [&](auto& list) { even &= list.empty() || list.size() == corners; });
    if (!even) return "its vertex lists differ in length";
    if (std::any_of(data.indices.begin(), data.indices.end(),
                    [&](int index) { return index < 0 || size_t(index) >= corners; }))
        return "a triangle refers to a vertex that doesn't exist";
    for (const MeshData::Part& part : data.parts)
        if (part.firstIndex < 0 || part.indexCount < 0 ||
            int64_t(part.firstIndex) + part.indexCount > std::ssize(data.indices))
            return "a sub-mesh ends after the last triangle";
    if (data.boneWeights.size() != data.boneIndices.size()) return "bone weights and bone indices differ in number";
    if (data.bindPoses.size() != data.boneNames.size()) return "bones and bind poses differ in number";
    float bones = float(data.bindPoses.size());
    for (const Vec4& each : data.boneIndices)
        for (float bone : {each.x, each.y, each.z, each.w})
            if (!(bone >= 0 && bone < bones)) return "a vertex refers to a bone that doesn't exist";
    return {};
}

MeshData ReadOne(BinaryReader& in) {
    if (in.Read<int32_t>() != mark || in.Read<int32_t>() != version)
        throw FormatError(fmt::format("{} is not a mesh file of the supported version", in.name()));
    MeshData data;
    ForEachList(data, [&](auto& list) { in.ReadList(list); });
    in.ReadList(data.indices);
    in.ReadList(data.parts);
    in.ReadList(data.bindPoses);
    for (uint32_t i = in.ReadCount(1); i > 0; --i) data.boneNames.emplace_back(in.ReadText());
    std::array<float, 6> box;
    in.ReadArray(std::span<float>(box));
    data.bounds = {{box[0], box[1], box[2]}, {box[3], box[4], box[5]}};
    if (std::string fault = Fault(data); !fault.empty()) throw FormatError(fmt::format("{}: {}", in.name(), fault));
    return data;
}

}  // namespace

// Reads the mesh and the simpler meshes that follow it, each in the same format.
MeshData MeshData::Read(ByteView bytes, std::string_view name) {
    BinaryReader in(bytes, std::string(name));
    MeshData data = ReadOne(in);
    while (!in.AtEnd()) {
        const float below = in.Read<float>();
        data.simpler.push_back({ReadOne(in), below});
    }
    return data;
}

Bytes MeshData::Write() const {
    BinaryWriter out;
    out.Write<int32_t>(mark);
    out.Write<int32_t>(version);
    ForEachList(*this, [&](auto& list) { out.WriteList(list); });
    out.WriteList(indices);
    out.WriteList(parts);
    out.WriteList(bindPoses);
    out.Write<int32_t>(int32_t(boneNames.size()));
    for (const std::string& name : boneNames) out.WriteText(name);
    for (float value :
         {bounds.center.x, bounds.center.y, bounds.center.z, bounds.extents.x, bounds.extents.y, bounds.extents.z})
        out.Write<float>(value);
    for (const Simpler& each : simpler) {
        out.Write<float>(each.below);
        out.WriteBytes(each.mesh.Write());
    }
    return out.Take();
}

}  // namespace engine
