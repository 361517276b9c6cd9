/*
 * Converts flight configurations from and to their binary form, keeps the loaded ones by name and
 * picks paths from them. Load and Save go through the same fields in the same order, so a change
 * to one needs the same change in the other. Init fills the dictionary through Add, which logs a
 * bad asset and lets the loop go on with the next.
 */
#include "client/effects/flight/EffectBallistics.h"

#include "client/assets/loaders/AssetLoader.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "engine/math/Random.h"

namespace client {
namespace {

constexpr size_t reservedBytes = 12;
// Least sizes in bytes, given to ReadCount. A path without points takes 4 for the count, 12 for
// PathType, EaseFunc and TraceT, 1 for IsRotated, 4 for AnimationID and 12 reserved, which makes
// 33. A point is four floats; a path with two points takes 33 + 32 = 65.
constexpr size_t smallestPath = 33, pointSize = 16;

EffectBallisticsPath ReadPath(BinaryReader& in) {
    EffectBallisticsPath path;
    path.Points.resize(in.ReadCount(pointSize));
    for (EffectBallisticsPoint& point : path.Points) {
        for (float* value : {&point.offset.x, &point.offset.y, &point.offset.z, &point.weight}) {
            *value = in.Read<float>();
            if (!std::isfinite(*value)) throw FormatError("a point of a flight path is no finite number");
        }
    }
    path.PathType = in.Read<int32_t>();
    path.EaseFunc = in.Read<int32_t>();
    path.TraceT = in.Read<float>();
    path.IsRotated = in.Read<uint8_t>() != 0;
    path.AnimationID = in.Read<int32_t>();
    // The content is ignored, but the bytes must be consumed because the next path starts right
    // after them.
    in.ReadBytes(reservedBytes);
    return path;
}

void WritePath(BinaryWriter& out, const EffectBallisticsPath& path) {
    out.Write<int32_t>(int32_t(path.Points.size()));
    for (const EffectBallisticsPoint& point : path.Points)
        for (float value : {point.offset.x, point.offset.y, point.offset.z, point.weight}) out.Write<float>(value);
    out.Write<int32_t>(path.PathType);
    out.Write<int32_t>(path.EaseFunc);
    out.Write<float>(path.TraceT);
    out.Write<uint8_t>(path.IsRotated);
    out.Write<int32_t>(path.AnimationID);
    for (int i = 0; i < 3; ++i) out.Write<int32_t>(0);
}

}  // namespace

EffectBallisticsConfig EffectBallisticsConfig::Load(std::span<const uint8_t> bytes) {
    BinaryReader in(bytes, "ballistics");
    EffectBallisticsConfig config;
    config.Paths.resize(in.ReadCount(smallestPath));
    for (EffectBallisticsPath& path : config.Paths) path = ReadPath(in);
    config.ZMaxLength = in.Read<float>();
    config.ZMinLength = in.Read<float>();
    config.TraceT = in.Read<float>();
    config.PathType = ePathType(in.Read<uint8_t>());
    config.ExtraFlag = in.Read<int32_t>();
    in.ReadBytes(reservedBytes);
    return config;
}

Bytes EffectBallisticsConfig::Save() const {
    BinaryWriter out;
    out.Write<int32_t>(int32_t(Paths.size()));
    for (const EffectBallisticsPath& path : Paths) WritePath(out, path);
    out.Write<float>(ZMaxLength);
    out.Write<float>(ZMinLength);
    out.Write<float>(TraceT);
    out.Write<uint8_t>(uint8_t(PathType));
    out.Write<int32_t>(ExtraFlag);
    for (int i = 0; i < 3; ++i) out.Write<int32_t>(0);
    return out.Take();
}

const EffectBallisticsPath& EffectBallisticsConfig::Path(int index) const {
    if (Paths.empty()) throw FormatError("a ballistics configuration has no paths");
    // Each call with such an index draws again, so a caller that needs one path throughout must
    // keep the reference.
    if (index < 0 || index >= int(Paths.size())) index = Random::Shared().Range(0, int(Paths.size()));
    return Paths[size_t(index)];
}

void EffectBallisticsManager::Init() {
    // Find returns pointers into this dictionary; clearing it invalidates those that movements
    // took in Accept.
    BallisticsDict.Clear();
    AssetLoader::LoadAssetList<TextAsset>(bundleName, [this](const std::vector<TextAsset*>& all, const AssetRefPtr&) {
        for (const TextAsset* asset : all) Add(asset->name(), asset->bytes());
        // Set after the whole list went through Add, even if some assets were logged as bad.
        s_isLoadFinish = true;
    });
}

void EffectBallisticsManager::Add(const std::string& name, std::span<const uint8_t> bytes) {
    try {
        if (BallisticsDict.Find(name)) throw DuplicateKey(fmt::format("two flights are named \"{}\"", name));
        // The right side is evaluated first, so a configuration that fails to load leaves no
        // entry. For a duplicate name the first configuration stays.
        BallisticsDict[name] = EffectBallisticsConfig::Load(bytes);
    } catch (const std::exception& e) {
        LogException(e, "flight \"" + name + "\"");
    }
}

}  // namespace client
