// Finds the bones that should swing, such as those of hair and coat tails, by the keywords in the settings.
#include "client/actor/bones/DynamicBoneJobRuntimeBrisk.h"
#include "engine/text/Text.h"

namespace client {

void DynamicBoneJobRuntimeBrisk::Start() {
    FindChains(root ? *root : transform());
}

DynamicBoneJobConfig* DynamicBoneJobRuntimeBrisk::SearchSetting(const std::string& name) const {
    const std::string lower = ToLower(name);
    for (const DynamicBoneJobSettingWithKeyWorld& each : settings)
        for (const std::string& word : each.keyWords)
            if (lower.find(ToLower(word)) != std::string::npos) return each.config.get();
    return nullptr;
}

DynamicBoneJobConfig* DynamicBoneJobRuntimeBrisk::ConfigFor(const Transform& bone) const {
    const bool excluded = std::ranges::find(excludeTransforms, &bone, &Ref<Transform>::get) != excludeTransforms.end();
    return excluded ? nullptr : SearchSetting(bone.name());
}

void DynamicBoneJobRuntimeBrisk::FindChains(Transform& below) {
    for (Transform* child : below.children())
        if (const DynamicBoneJobConfig* config = ConfigFor(*child))
            AddChain(*child, *config);
        else
            FindChains(*child);
}

void DynamicBoneJobRuntimeBrisk::AddChain(Transform& bone, const DynamicBoneJobConfig& config) {
    SpringChainBuilder made{.endLength = config.endLength,
                            .endOffset = transform().TransformDirection(config.endOffset),
                            .joins = [this](const Transform& each) { return ConfigFor(each) != nullptr; }};
    made.AddTree(bone);
    made.Spread(&SpringPoint::m_Damping, config.damping, config.dampingDistrib);
    made.Spread(&SpringPoint::m_Elasticity, config.elasticity, config.elasticityDistrib);
    made.Spread(&SpringPoint::m_Stiffness, config.stiffness, config.stiffnessDistrib);
    made.Spread(&SpringPoint::m_Inert, config.inert, config.inertDistrib);
    made.Spread(&SpringPoint::m_Friction, config.friction, config.frictionDistrib);
    made.Spread(&SpringPoint::m_Radius, config.radius, config.radiusDistrib, std::numeric_limits<float>::max());
    chains_.push_back({.points = std::move(made.points),
                       .gravity = config.gravity,
                       .localGravity = bone.InverseTransformDirection(config.gravity)});
}

}  // namespace client
