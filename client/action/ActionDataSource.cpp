#include "client/action/ActionDataSource.h"

#include "client/action/ActionKind.h"
#include "client/action/ActionPool.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"

namespace client {
namespace {

struct ReadSetting {
    ActionItems& items;
    void operator()(bool& value) const { value = items.ReadBool(); }
    void operator()(int32_t& value) const { value = items.ReadInt32(); }
    void operator()(int64_t& value) const { value = items.ReadLong(); }
    void operator()(float& value) const { value = items.ReadFloat(); }
    void operator()(std::string& value) const { value = items.ReadString(); }
    void operator()(Vec3& value) const { value = items.ReadVector3(); }
    void operator()(Vec4& value) const { value = items.ReadVector4(); }
    void operator()(Color& value) const { value = items.ReadColor(); }
    void operator()(AnimationCurve& value) const { value = items.ReadAnimationCurve(); }
    void operator()(std::vector<int32_t>& value) const { value = items.ReadIntList(); }
};

// Returns whether nodes of this type may only be created by code, for skill playback. Graph files must not contain
// them.
bool IsOnlyForCode(ActionType type) {
    return type >= ActionType::DynamicBusySequence && type <= ActionType::DynamicSkillActionEffect;
}

}  // namespace

std::shared_ptr<ActionDataSource> ActionDataSource::Read(ByteView bytes, std::string name) {
    auto source = std::make_shared<ActionDataSource>();
    BinaryReader in(bytes, fmt::format("action graph \"{}\"", name));
    source->name = source->rootData->graph = std::move(name);
    for (int i = in.Read<uint8_t>(); i > 0; --i) {
        const int32_t slot = in.Read<int32_t>();
        if (source->defaultSharedValues.Find(slot))
            throw DuplicateKey(fmt::format("{}: slot {} has two defaults", in.name(), slot));
        source->defaultSharedValues.Set(slot, ActionData::ReadValue(in));
    }
    source->rootData->ReadAction(in);
    in.Read<int64_t>();
    source->assetInstanceID = in.ReadText();
    return source;
}

ActionPtr ActionDataSource::CreateAction(ActionData& data) const {
    try {
        return Build(data);
    } catch (const std::exception& e) {
        LogError("CreateAction {}", name);
        LogException(e);
        return ActionPool::Alloc(ActionType::Idle, &data);
    }
}

ActionPtr ActionDataSource::Build(ActionData& data) const {
    ActionPtr node = IsOnlyForCode(data.type) ? nullptr : ActionPool::Alloc(data.type, &data);
    if (!node) throw KeyNotFound(fmt::format("no class runs nodes of kind {}", int(data.type)));
    ActionItems items(data);
    ActionKind::Find(data.type)->ForEachSetting(*node, ReadSetting{items});
    for (const ActionDataPtr& child : data.children) node->Append(CreateAction(*child));
    return node;
}

}  // namespace client
