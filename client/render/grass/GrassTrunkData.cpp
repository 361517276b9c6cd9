/*
 * Converts clumps of plants between memory and a compact binary layout. Read and Write mirror each
 * other field by field: a 16-bit clump count, then for each clump its centre, radius, 16-bit plant
 * count and plants. A change to one side needs the same change to the other. Writing stores
 * position, scale and rotation, while reading turns them into finished matrices.
 */
#include "client/render/grass/GrassTrunkData.h"

#include "engine/core/Errors.h"
#include "engine/files/BinaryWriter.h"

namespace client {
namespace {

Vec3 ReadVec3(BinaryReader& in) {
    Vec3 value;
    for (int i = 0; i < 3; ++i) value[i] = in.Read<float>();
    return value;
}

void WriteVec3(BinaryWriter& out, const Vec3& value) {
    for (int i = 0; i < 3; ++i) out.Write<float>(value[i]);
}

void WriteCount(BinaryWriter& out, size_t count, const char* of) {
    // Checked before the cast, which would wrap: 65,536 would be stored as 0, and a reader would
    // misinterpret the bytes that follow.
    if (count > 65535) throw OutOfRange(fmt::format("{} {} of grass are too many for its file", count, of));
    out.Write<uint16_t>(uint16_t(count));
}

}  // namespace

void GrassTrunkData::SetChildCount(int Count) {
    childCount = Count;
    // Lists that are long enough keep their old entries, so the caller must overwrite the first
    // Count ones. If either is too short, both are reset.
    if (m_GrassType.size() >= size_t(Count) && m_GrassMatrix.size() >= size_t(Count)) return;
    m_GrassType.assign(size_t(Count), 0);
    m_GrassMatrix.assign(size_t(Count), {});
}

std::vector<GrassTrunkData> GrassTrunkData::Read(ByteView bytes) {
    BinaryReader in(bytes, "grass");
    std::vector<GrassTrunkData> trunks(in.Read<uint16_t>());
    for (GrassTrunkData& trunk : trunks) trunk.Read_Impl(in);
    return trunks;
}

void GrassTrunkData::Read_Impl(BinaryReader& in) {
    centerPos = ReadVec3(in);
    m_BoundingSphereRadius = in.Read<float>();
    SetChildCount(in.Read<uint16_t>());
    for (int i = 0; i < childCount; ++i) {
        // Declarators are evaluated from left to right, so the position is read first. As
        // arguments of one call, the two reads could happen in either order.
        const Vec3 position = ReadVec3(in), scale = ReadVec3(in);
        Vec3 degrees;
        for (int axis = 0; axis < 3; ++axis) degrees[axis] = in.Read<int16_t>();
        m_GrassMatrix[size_t(i)] = Matrix4::TRS(position, Quat::Euler(degrees), scale);
        m_GrassType[size_t(i)] = in.Read<uint8_t>();
    }
}

Bytes GrassTrunkData::Write(const std::vector<BoundingSphereData>& clumps) {
    BinaryWriter out;
    WriteCount(out, clumps.size(), "clumps");
    for (const BoundingSphereData& clump : clumps) {
        WriteVec3(out, clump.bounds.center);
        out.Write<float>(clump.radius());
        WriteCount(out, clump.children.size(), "plants");
        for (const BoundingSphereTransform& plant : clump.children) {
            WriteVec3(out, plant.pos);
            WriteVec3(out, plant.scale);
            const Vec3 degrees = plant.rot.euler();
            // Rounding errors may turn 30 degrees into 29.9999.
            for (int axis = 0; axis < 3; ++axis) out.Write<int16_t>(int16_t(degrees[axis] + 1e-3f));
            out.Write<uint8_t>(plant.index);
        }
    }
    return out.Take();
}

}  // namespace client
