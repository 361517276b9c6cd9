// What the body's slot and those of its parts do differently.
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/slots/AttachmentMainSlot.h"
#include "client/actor/slots/AttachmentPartSlot.h"

namespace client {

AttachmentMainSlot::AttachmentMainSlot(ActorModelBuilder& builder)
    : AttachmentSlot(&builder, eBodyParts::BODY, "BODY") {
    enableLoadingEffect = true;
}
bool AttachmentMainSlot::FindNode(const std::string& name, Transform*& node, bool, bool) {
    return GetHardPoint(name, node);
}
bool AttachmentMainSlot::FindBone(const std::string& name, Transform*& node, bool, bool) {
    return GetHardPoint(name, node);
}
void AttachmentMainSlot::OnNewModel() {
    if (m_ModelBuilder) m_ModelBuilder->RemoveSkinOnlyParts();
}
void AttachmentMainSlot::OnLoaded() {
    if (m_ModelBuilder) m_ModelBuilder->ReparentBody(*this);
}

AttachmentPartSlot::AttachmentPartSlot(ActorModelBuilder& builder, eBodyParts part, std::string key)
    : AttachmentSlot(&builder, part, std::move(key)) {}
bool AttachmentPartSlot::FindNode(const std::string& name, Transform*& node, bool, bool) {
    const AttachmentSlot* body = m_ModelBuilder->mainSlot();
    return (body && body->GetHardPoint(name, node)) || m_ModelBuilder->owner().FindAttachNode(name, node);
}
bool AttachmentPartSlot::FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) {
    return GetHardPoint(name, node) || FindNode(name, node, findAll, logError);
}

}  // namespace client
