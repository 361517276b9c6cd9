/*
 * Turns the clip weights of a track into enter and leave calls for its setting, treating clips
 * that touch or overlap as one stretch.
 */
#include "client/cutscene/tracks/clamps/MixerClamp.h"

namespace client {

void MixerClamp::EachFrame(ClipNode& node, const CutSceneFrame&, Object* bound) {
    const bool active = std::any_of(node.inputs.begin(), node.inputs.end(), [](auto& each) { return each.weight > 0; });
    const bool before = std::exchange(m_InClamp, active);
    if (active && (!before || entersEachFrame())) OnBehaviourEnter(bound);
    if (!active && before) OnBehaviourLeave();
}

void MixerClamp::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    // Clearing the flag here prevents a second leave after EachFrame has sent one.
    if (std::exchange(m_InClamp, false)) OnBehaviourLeave();
}

void RegisterClamps() {
    RegisterCameraClamps();
    RegisterCreatureClamps();
    RegisterTransformClamps();
    RegisterWindowClamps();
}

}  // namespace client
