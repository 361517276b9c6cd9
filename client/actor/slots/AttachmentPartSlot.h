// Holds the model of one part that is attached to an actor's body, such as a weapon: see AttachmentSlot.h.
#pragma once

#include "client/actor/slots/AttachmentSlot.h"

namespace client {

class AttachmentPartSlot : public AttachmentSlot {
public:
    AttachmentPartSlot(ActorModelBuilder& builder, eBodyParts part, std::string key);

    // These search the whole model, not only the part. FindBone searches the part first.
    bool FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) override;
    bool FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) override;
};

}  // namespace client
