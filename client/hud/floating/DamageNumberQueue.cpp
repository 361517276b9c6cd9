// How many damage numbers and other floating texts start in a frame, and how many may wait for their turn.
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "engine/core/Attempt.h"

namespace client {

void CSGUIHUDTextCanvas::SpawnSpriteText(int which, const Vec3& position, const std::string& number,
                                         const Vec3& direction, int parentIndex) {
    if (!Root(parentIndex)) return;
    if (limitCount >= 0 && int(m_FlowTextQueue.size()) > limitCount) m_FlowTextQueue.erase(m_FlowTextQueue.begin());
    m_FlowTextQueue.push_back({which, position, number, direction, parentIndex});
}

// One a frame.
void CSGUIHUDTextCanvas::StartNext() {
    if (m_FlowTextQueue.empty()) return;
    const FlowText next = std::move(m_FlowTextQueue.front());
    m_FlowTextQueue.erase(m_FlowTextQueue.begin());
    Attempt("a floating text", [&] { SpawnSpriteText_Impl(next); });
}

}  // namespace client
