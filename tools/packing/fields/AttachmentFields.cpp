// Lists the components and bones of the models that are attached to a character.
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

bool IsAttachment(SourceObject& object) {
    return object.Find("AttachmentBehavior") || object.Find("AttachmentSkinBehavior");
}

// Returns references to all components of a class, also on inactive objects. Leaves out attachments below this one,
// since they list their own components.
json::array ComponentsBelow(SourceTree& tree, SourceObject& top, std::string_view kind) {
    json::array references;
    top.ForEach([&](SourceObject& object) {
        if (&object != &top && IsAttachment(object)) return false;
        int number = 0;
        for (SourceComponent& component : object.components)
            if (component.Is(kind)) references.push_back(tree.ReferenceTo(top, object, number++));
        return true;
    });
    return references;
}

SourceObject* FindSkin(SourceObject& top) {
    SourceObject* found = nullptr;
    top.ForEach([&](SourceObject& object) {
        if (!found && object.Find("SkinnedMeshRenderer")) found = &object;
        return !found;
    });
    return found;
}

struct BoneInfo {
    std::string renderName, rootBone;
    std::vector<std::string> bones;
    BOOST_DESCRIBE_CLASS(BoneInfo, (), (renderName, rootBone, bones), (), ())
};

}  // namespace

void ComputeAttachment(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    if (!component.Get<bool>("cacheRendererInRuntime"))
        component.SetMissing("RendererArray", [&] { return ComponentsBelow(tree, object, "Renderer"); });
    component.SetMissing("m_StateMachineBehaviourEventReceiver",
                         [&] { return ComponentsBelow(tree, object, "StateMachineBehaviourEventReceiver"); });
    component.SetMissing("hasActorAnimControl", [&] { return object.Find("ActorAnimControl") != nullptr; });
}

void ComputeSkin(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    ComputeAttachment(tree, object, component);
    const bool isGiven = component.Find("_skinedMeshRender");
    SourceObject* skin = isGiven ? tree.Resolve(object, component, "_skinedMeshRender") : FindSkin(object);
    SourceComponent* renderer = skin ? skin->Find("SkinnedMeshRenderer") : nullptr;
    if (!renderer) return;
    component.SetMissing("_skinedMeshRender", [&] { return tree.ReferenceTo(object, *skin); });
    component.SetMissing("m_BoneInfo", [&] {
        BoneInfo info{.renderName = skin->name};
        if (SourceObject* root = tree.Resolve(*skin, *renderer, "rootBone")) info.rootBone = root->name;
        for (SourceObject* bone : tree.ResolveList(*skin, *renderer, "bones"))
            info.bones.push_back(bone ? bone->name : "");
        // If the skeleton is in another model, only the mesh knows the names of its bones.
        if (info.bones.empty()) info.bones = tree.BonesOf(*renderer);
        if (info.rootBone.empty() && !info.bones.empty()) info.rootBone = info.bones[0];
        return ToValue(info);
    });
}

}  // namespace packing
