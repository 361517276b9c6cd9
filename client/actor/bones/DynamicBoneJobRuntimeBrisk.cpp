#include "client/actor/bones/DynamicBoneJobRuntimeBrisk.h"

#include "engine/core/Time.h"
#include "engine/jobs/ParallelFor.h"
#include "engine/text/Text.h"

namespace client {

// ---- finding them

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

// ---- each frame

void DynamicBoneJobRuntimeBrisk::LateUpdate() {
    const Vec3 place = transform().position();
    if (std::exchange(rests_, false)) {
        m_ObjectPrevPosition = place;
        for (Chain& each : chains_) {
            SpringChain::Restore(each.points);
            SpringChain::Rest(each.points);
            each.bones.Read(each.points);
        }
    }
    const float seconds = updateMode == DynamicBone::UpdateMode::UnscaledTime ? Time::unscaledDelta() : Time::delta();
    const float scale = std::abs(transform().lossyScale().x);
    const SpringChain::Forces forces{.steps = SpringChain::TakeSteps(time, seconds, updateRate),
                                     .objectMove = place - std::exchange(m_ObjectPrevPosition, place),
                                     .scale = scale};
    for (Chain& each : chains_) {
        each.forces = forces;
        each.bones.ReadRoots();
        each.forces.force = SpringChain::GravityOn(each.bones.rootRotation(), each.gravity, each.localGravity) * scale;
    }
    const auto chains = [this](size_t begin, size_t end) { return std::span(chains_).subspan(begin, end - begin); };
    ParallelFor(
        chains_.size(), 16,
        [&](size_t begin, size_t end) {
            for (Chain& each : chains(begin, end)) each.bones.Swing(each.points, each.forces);
        },
        [&](size_t begin, size_t end) {
            for (const Chain& each : chains(begin, end)) each.bones.Write(each.points);
        });
}

void DynamicBoneJobRuntimeBrisk::OnDisable() {
    if (std::exchange(rests_, true)) return;
    for (const Chain& each : chains_) SpringChain::Restore(each.points);
}

}  // namespace client
