#include "client/scene/objects/SESceneData.h"

#include "client/files/RawFile.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Log.h"

namespace client {
namespace {

template <class T>
void ReadTable(RawFile& file, OrderedMap<int, T>& table, void (*read)(RawFile&, T&)) {
    for (int i = 0, count = file.ReadInt(); i < count; ++i) {
        int key = file.ReadInt();
        T record;
        read(file, record);
        if (!table.TryAdd(key, std::move(record))) throw DuplicateKey(fmt::format("the scene data hold {} twice", key));
    }
}

void ReadWayPoint(RawFile& file, SEWayPointData& point) {
    point.id = file.ReadInt();
    file.ReadInt();
    for (int left = file.ReadInt(); left > 0; --left) {
        SEWayPointEdgeData& edge = point.edges.emplace_back();
        for (int* value : {&edge.type, &edge.nextID, &edge.distance}) *value = file.ReadInt();
        file.ReadInt();
    }
}

void Write(RawFile& file, const SEWayPointData& point) {
    for (int value : {point.id, 0, int(point.edges.size())}) file.WriteInt(value);
    for (const SEWayPointEdgeData& edge : point.edges)
        for (int value : {edge.type, edge.nextID, edge.distance, 0}) file.WriteInt(value);
}

void ReadTrigger(RawFile& file, SETriggerRectData& trigger) {
    trigger.id = file.ReadInt();
    trigger.name = file.ReadString();
    trigger.tag = file.ReadInt();
    for (float* side : {&trigger.left, &trigger.bottom, &trigger.right, &trigger.top}) *side = file.ReadFloat();
    file.ReadInt();
    for (int left = file.ReadInt(); left > 0; --left) trigger.args.push_back(file.ReadString());
}

void Write(RawFile& file, const SETriggerRectData& trigger) {
    file.WriteInt(trigger.id);
    file.WriteString(trigger.name);
    file.WriteInt(trigger.tag);
    for (float side : {trigger.left, trigger.bottom, trigger.right, trigger.top}) file.WriteFloat(side);
    file.WriteInt(0);
    file.WriteInt(int(trigger.args.size()));
    for (const std::string& argument : trigger.args) file.WriteString(argument);
}

template <class T>
void WriteTable(RawFile& file, const OrderedMap<int, T>& table) {
    file.WriteInt(int(table.size()));
    for (const auto& [key, record] : table) {
        file.WriteInt(key);
        Write(file, record);
    }
}

}  // namespace

SESceneData SESceneData::LoadFromBytes(const TextAsset& asset) {
    RawFile file;
    file.ReadFromBytes(asset.bytes());
    SESceneData data;
    data.Read(file);
    return data;
}

void SESceneData::Read(RawFile& file) {
    const int version = file.ReadInt();
    if (version != FileVersion) return LogError("File version not match {} {} {}", version, FileVersion, file.FileName);
    sceneID = file.ReadInt();
    sceneName = file.ReadString();
    gridUnit = file.ReadFloat();
    maxTriggerID = file.ReadInt();
    ReadTable(file, wayPoints, ReadWayPoint);
    ReadTable(file, triggetRects, ReadTrigger);
    for (auto* list : {&SceneEffectList, &SceneChunkList, &SceneAudioList})
        for (int left = file.ReadInt(); left > 0; --left) list->emplace_back().Read(file);
    clientTriggerAssetbundleName = file.ReadString();
    selectiveObstacleAssetbundleName = file.ReadString();
    file.ReadString();
    for (int reserved = 0; reserved < 4; ++reserved) file.ReadInt();
    if (!file.EndOfFile()) LogError("RawFile error {}", file.FileName);
}

void SESceneData::Write(RawFile& file) const {
    file.WriteInt(FileVersion);
    file.WriteInt(sceneID);
    file.WriteString(sceneName);
    file.WriteFloat(gridUnit);
    file.WriteInt(maxTriggerID);
    WriteTable(file, wayPoints);
    WriteTable(file, triggetRects);
    for (const auto* list : {&SceneEffectList, &SceneChunkList, &SceneAudioList}) {
        file.WriteInt(int(list->size()));
        for (const SceneObjConfig& object : *list) object.Write(file);
    }
    for (const std::string& text : {clientTriggerAssetbundleName, selectiveObstacleAssetbundleName, std::string()})
        file.WriteString(text);
    for (int reserved = 0; reserved < 4; ++reserved) file.WriteInt(0);
}

Bytes SESceneData::Save() {
    for (const auto& [key, trigger] : triggetRects) maxTriggerID = std::max(maxTriggerID, trigger.id);
    ++maxTriggerID;
    RawFile file;
    file.StartWrite(4096);
    Write(file);
    return file.written();
}

}  // namespace client
