#include "client/actor/slots/AttachmentBehavior.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace client {

void AttachmentSkinBehavior::Unbind() {
    if (!_skinedMeshRender) return;
    _skinedMeshRender->SetRootBone(nullptr);
    _skinedMeshRender->SetBones({});
}

void AttachmentSkinBehavior::BindSkinnedMeshToBone_SkinOnly(IHardPointFinder& finder) {
    Unbind();
    Transform* root;
    if (!_skinedMeshRender || !finder.FindBone(m_BoneInfo.rootBone, root, false, true)) return;
    std::vector<Ref<Transform>> bones;
    bones.reserve(m_BoneInfo.bones.size());
    for (const std::string& name : m_BoneInfo.bones) {
        Transform* bone;
        if (!finder.FindBone(name, bone, false, false)) {
            if (!m_SkinHasAnimatorController)
                bone = root;
            else if (!GetHardPoint(name, bone))
                return;
        }
        bones.emplace_back(bone);
    }
    _skinedMeshRender->SetRootBone(root);
    _skinedMeshRender->SetBones(std::move(bones));
}

}  // namespace client
