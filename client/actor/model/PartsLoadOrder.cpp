// In which order the parts of a model come: all after the body, then from the highest number down.
#include "client/actor/model/ActorModelBuilder.h"
#include "engine/core/Log.h"

namespace client {

void ActorModelBuilder::LoadAttachment(eBodyParts part, int id) {
    const std::string& key = ActorModelConfig::GetPartName(part);
    if (isMainSlotRenderBodyReady())
        LoadAttachment(part, key, id);
    else
        AddAttachmentLoadQueue(part, key, id);
}

void ActorModelBuilder::AddAttachmentLoadQueue(eBodyParts part, const std::string& key, int id) {
    for (AttachmentLoadQueueItem& item : m_AttachmentLoadQueue)
        if (item.key == key) return void(item = {part, key, id});
    m_AttachmentLoadQueue.push_back({part, key, id});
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
    for (const AttachmentLoadQueueItem& item : queue) LoadAttachment(item.bodyPart, item.key, item.id);
}
void ActorModelBuilder::FlushLoadQueue() {
    if (isMainSlotReady()) LoadRemainAttachmentLoadQueue();
}

}  // namespace client
