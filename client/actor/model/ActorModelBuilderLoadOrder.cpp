// Decides in which order parts are loaded (after the body, in descending order of their numbers), and which ones are
// currently not shown at all.
#include "client/actor/model/ActorModelBuilder.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

void ActorModelBuilder::LoadAttachment(eBodyParts part, int id) {
    const std::string& key = ActorModelConfig::GetPartName(part);
    m_TakenOff.erase(part);
    if (id > 0 && Contains(m_KindsNotWorn, int(part))) {
        RemoveAttachment(key);
        m_TakenOff[part] = id;
    } else if (isMainSlotRenderBodyReady())
        LoadAttachment(part, key, id, toLoadBodyID);
    else
        AddAttachmentLoadQueue(part, key, id);
}

void ActorModelBuilder::WearAllBut(const std::vector<int>& kinds, bool mayDress) {
    m_KindsNotWorn = kinds;
    for (int kind : kinds) {
        const auto part = eBodyParts(kind);
        // Not a part of the body, such as an object that floats beside the creature.
        if (part <= eBodyParts::BODY || part >= eBodyParts::UNKNOWN) continue;
        const std::string& key = ActorModelConfig::GetPartName(part);
        int id = GetAttachmentID(key);
        for (const AttachmentLoadQueueItem& item : m_AttachmentLoadQueue)
            if (item.key == key) id = item.id;
        if (id > 0) LoadAttachment(part, id);
    }
    if (!mayDress) return;
    for (const auto& [part, id] : std::map(m_TakenOff))
        if (!Contains(kinds, int(part))) LoadAttachment(part, id);
}

void ActorModelBuilder::AddAttachmentLoadQueue(eBodyParts part, const std::string& key, int id) {
    for (AttachmentLoadQueueItem& item : m_AttachmentLoadQueue)
        if (item.key == key) return void(item = {part, key, id, toLoadBodyID});
    m_AttachmentLoadQueue.push_back({part, key, id, toLoadBodyID});
}

void ActorModelBuilder::RequestLoadCommonComponents(const SharedList<int>& components) {
    for (size_t i = 0; i < components.size(); ++i) {
        if (!ActorModelConfig::GetCommonConfig(components[i]))
            return LogWarning("LoadCommonAsset No Config Defined  : {}", components[i]);
        AddAttachmentLoadQueue(eBodyParts::COMMON, ActorModelConfig::GetCommonPartName(int(i)), components[i]);
    }
}

void ActorModelBuilder::LoadRemainAttachmentLoadQueue() {
    std::vector<AttachmentLoadQueueItem> queue = std::exchange(m_AttachmentLoadQueue, {});
    std::stable_sort(queue.begin(), queue.end(), [](auto& a, auto& b) { return a.bodyPart > b.bodyPart; });
    for (const AttachmentLoadQueueItem& item : queue) LoadAttachment(item.bodyPart, item.key, item.id, item.wantedBody);
}

}  // namespace client
