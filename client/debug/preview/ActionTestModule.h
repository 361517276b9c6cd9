// For tests of attachments: finds nodes below a model by their names.
//
//     ActionTestModule::FindNodeTest finder{&sword};
//     if (finder.FindNode("HP_HAND", node, false, true)) ...
#pragma once

#include "client/actor/slots/AttachmentBehavior.h"

namespace client {

class ActionTestModule : public Component {
public:
    struct FindNodeTest final : IHardPointFinder {
        Ref<AttachmentBehavior> boneTarget;

        explicit FindNodeTest(AttachmentBehavior* target) : boneTarget(target) {}
        bool FindNode(const std::string& name, Transform*& node, bool findAll, bool logError) override;
        bool FindBone(const std::string& name, Transform*& node, bool findAll, bool logError) override {
            return FindNode(name, node, findAll, logError);
        }
    };
    BOOST_DESCRIBE_CLASS(ActionTestModule, (Component), (), (), ())
};

MARKER(ActionTestModuleRunner)

}  // namespace client
