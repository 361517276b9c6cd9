// A slot for what is worn or carried.
#pragma once

#include "client/actor/slots/AttachmentSlot.h"

namespace client {

class AttachmentPartSlot : public AttachmentSlot {
public:
    AttachmentPartSlot(ActorModelBuilder& builder, eBodyParts part, std::string key);

    // Where the builder finds places; bones may be its own.
    bool FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) override;
    bool FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) override;
};

}  // namespace client
