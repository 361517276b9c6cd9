#include "client/actor/bones/DynamicBoneJobRuntimeBrisk.h"

#include "engine/core/Time.h"
#include "engine/jobs/ParallelFor.h"

namespace client {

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
