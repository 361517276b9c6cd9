#include "client/debug/preview/PreviewManager.h"

#include "client/debug/console/DebugTexts.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/render/Render.h"

namespace client {

void PreviewManager::Start() {
    for (const Transform* child : transform().children()) m_PreviewList.emplace_back(&child->sceneObject());
}

void PreviewManager::OnGUI() {
    constexpr float row = 60, width = 250;
    const auto screenWidth = float(Render::screenWidth()), screenHeight = float(Render::screenHeight());
    if (Button(m_ShowPreviewList ? "Show" : "Hide", Rect{screenWidth - row, 0, row, row}))
        m_ShowPreviewList = !m_ShowPreviewList;
    if (!m_ShowPreviewList) return;
    m_ScrollPosition = BeginScrollView(m_ScrollPosition, Rect{0, 0, width, screenHeight});
    for (size_t i = 0; i < m_PreviewList.size(); ++i) {
        const Ref<SceneObject>& each = m_PreviewList[i];
        if (!each) continue;
        const std::string label = fmt::format("{}:{}", each->name(), TrueOrFalse(each->activeSelf()));
        if (Button(label, Rect{10, float(i) * row + 10, width, row})) each->SetActive(!each->activeSelf());
    }
    EndScrollView();
}

}  // namespace client
