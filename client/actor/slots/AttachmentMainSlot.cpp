#include "client/actor/slots/AttachmentMainSlot.h"

#include "client/actor/model/ActorModelBuilder.h"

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

}  // namespace client
