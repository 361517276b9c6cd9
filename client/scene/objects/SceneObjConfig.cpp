#include "client/scene/objects/SceneObjConfig.h"

#include "client/files/RawFileReaderUtils.h"
#include "client/files/RawFileWritter.h"
#include "engine/core/Errors.h"
#include "engine/json/Records.h"

namespace client {

void SceneObjConfig::Read(RawFile& file) {
    using In = RawFileReaderUtils;
    for (std::string* text : {&name, &prefabName, &assetBundleName}) *text = file.ReadString();
    position = In::ReadVector3(file);
    rotation = In::ReadQuaternion(file);
    scale = In::ReadVector3(file);
    isTriggerReferenced = file.ReadBool();
    for (int i = 0, count = file.ReadInt(); i < count; ++i) {
        std::string renderer = file.ReadString();
        LightMapConfig place{file.ReadInt(), In::ReadVector4(file)};
        if (!lightMapping.TryAdd(renderer, place))
            throw DuplicateKey(fmt::format("{} has two light maps for \"{}\"", name, renderer));
    }
    activeBoundRadius = file.ReadFloat();
    activeBoundOffset = In::ReadVector3(file);
    activeLOD = file.ReadInt();
    const auto kind = eJsonDataType(file.ReadInt());
    for (int reserved = 0; reserved < 2; ++reserved) file.ReadInt();
    const std::string text = file.ReadString();
    if (kind != eJsonDataType::eNone && !text.empty()) configJsonData = ReadJson<JsonData>(text, name);
}

void SceneObjConfig::Write(RawFile& file) const {
    using Out = RawFileWritter;
    for (const std::string* text : {&name, &prefabName, &assetBundleName}) file.WriteString(*text);
    Out::Write(file, position);
    Out::Write(file, rotation);
    Out::Write(file, scale);
    file.WriteBool(isTriggerReferenced);
    file.WriteInt(int(lightMapping.size()));
    for (const auto& [renderer, place] : lightMapping) {
        file.WriteString(renderer);
        file.WriteInt(place.lightmapIndex);
        Out::Write(file, place.lightmapScaleOffset);
    }
    file.WriteFloat(activeBoundRadius);
    Out::Write(file, activeBoundOffset);
    file.WriteInt(activeLOD);
    file.WriteInt(int(configJsonData ? eJsonDataType::eJsonData : eJsonDataType::eNone));
    for (int reserved = 0; reserved < 2; ++reserved) file.WriteInt(0);
    file.WriteString(configJsonData ? WriteJson(*configJsonData) : "");
}

bool SceneObjConfig::CheckIsVisible(const Vec3& pos, float radius) const {
    return (pos - position - activeBoundOffset).xz().sqrLength() < radius * radius + activeBoundRadius;
}

}  // namespace client
