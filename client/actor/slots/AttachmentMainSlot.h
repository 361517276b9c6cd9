// The slot of the body.
#pragma once

#include "client/actor/slots/AttachmentSlot.h"

namespace client {

class AttachmentMainSlot : public AttachmentSlot {
public:
    explicit AttachmentMainSlot(ActorModelBuilder& builder);
    // One that only gets a body ready.
    AttachmentMainSlot() : AttachmentSlot(nullptr, eBodyParts::BODY, "PreLoad") {}

    // In itself.
    bool FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) override;
    bool FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) override;

protected:
    void OnNewModel() override;
    void OnLoaded() override;
};

}  // namespace client
