#include "client/actor/slots/AttachmentPartSlot.h"

#include "client/actor/model/ActorModelBuilder.h"

namespace client {

AttachmentPartSlot::AttachmentPartSlot(ActorModelBuilder& builder, eBodyParts part, std::string key)
    : AttachmentSlot(&builder, part, std::move(key)) {}
bool AttachmentPartSlot::FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) {
    return m_ModelBuilder->GetHardPoint(name, node, findAll, logError);
}
bool AttachmentPartSlot::FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) {
    return GetHardPoint(name, node) || FindNode(name, node, findAll, logError);
}

}  // namespace client
