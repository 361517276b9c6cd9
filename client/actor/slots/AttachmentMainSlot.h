// The slot of the body, the main model.
#pragma once

#include "client/actor/slots/AttachmentSlot.h"

namespace client {

class AttachmentMainSlot : public AttachmentSlot {
public:
    explicit AttachmentMainSlot(ActorModelBuilder& builder);
    // Creates a slot without an actor, which can only preload assets.
    AttachmentMainSlot() : AttachmentSlot(nullptr, eBodyParts::BODY, "PreLoad") {}

    // These search only the body's hard points.
    bool FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) override;
    bool FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) override;

protected:
    void OnNewModel() override;
    void OnLoaded() override;
};

}  // namespace client
