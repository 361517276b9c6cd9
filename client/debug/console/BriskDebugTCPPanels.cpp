// Shows and hides the console's panels and parts of the game's user interface.
#include "client/debug/console/BriskDebugTCP.h"
#include "client/debug/console/BriskDebugTCPLogPage.h"
#include "client/debug/statistics/PerformanceOverlay.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "engine/core/Transform.h"
#include "engine/platform/Application.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/text/Text.h"

namespace client {

static void Show(const Ref<SceneObject>& panel, bool show) {
    if (panel) panel->SetActive(show);
}

void BriskDebugTCP::EnableSelf() {
    Show(m_Root, true);
    Canvas* canvas = sceneObject().GetComponentInParent<Canvas>(true);
    if (canvas && canvas->sortingOrder() == 0) canvas->SetSortingOrder(255);
}

void BriskDebugTCP::SetLogView(std::function<std::string()> rFunc) {
    if (!m_LogView) return;
    m_LogView->sceneObject().SetActive(true);
    m_LogView->refreshFunc = std::move(rFunc);
    m_LogView->RefreshContent();
}

void BriskDebugTCP::SetViewTab(InfoType tab) {
    m_InfoTypeIndex = tab;
    Show(m_InfoView, true);
    RefreshInfoView();
}
void BriskDebugTCP::CloseInfoView() {
    m_InfoTypeIndex = InfoType::None;
    Show(m_InfoView, false);
}
void BriskDebugTCP::SetInfoView(const std::string& text) {
    if (m_InfoViewText) m_InfoViewText->SetText(text);
}

void BriskDebugTCP::ToggleLog() {
    if (m_BriskDebugTCPLogPage)
        m_BriskDebugTCPLogPage->sceneObject().SetActive(!m_BriskDebugTCPLogPage->sceneObject().activeSelf());
}
void BriskDebugTCP::ToggleMonitor() {
    PerformanceOverlay::ToggleMode();
}

void BriskDebugTCP::ShowOperateBtns(bool show) {
    m_ShowOperateBtns = show;
    if (m_InputField) m_InputField->sceneObject().SetActive(show);
    Show(m_LogText, show);
    Show(m_ShortCut, show);
    if (m_OpenText) m_OpenText->SetText(show ? "X" : "+");
}

void BriskDebugTCP::SetCSGUIManagerActive(bool flag) {
    CSGUIManager* root = CSGUIManager::Instance();
    if (!root) return;
    for (int i = 0; i < root->transform().childCount(); ++i) {
        Transform& layer = root->transform().Child(i);
        if (layer.name().find("HUD") == std::string::npos) layer.SetLocalScale(flag ? Vec3::one : Vec3::zero);
    }
}
void BriskDebugTCP::SetLayersActive(std::string_view name, bool active) {
    CSGUIManager* root = CSGUIManager::Instance();
    if (!root) return;
    for (int i = 0; i < root->transform().childCount(); ++i) {
        SceneObject& layer = root->transform().Child(i).sceneObject();
        if (layer.name().find(name) != std::string::npos) layer.SetActive(active);
    }
}

void BriskDebugTCP::SetTargetFrameRate(float value) {
    Application::targetFrameRate = int(value);
    if (m_TargetFrameRateSliderText) m_TargetFrameRateSliderText->SetText(std::to_string(int(value)));
}

void BriskDebugTCP::LateUpdate() {
    if (m_InfoTypeIndex != InfoType::None && m_InfoView && m_InfoView->activeInHierarchy()) RefreshInfoView();
    if (m_BRInfoLabel && refreshBRInfoLabel) refreshBRInfoLabel(m_BRInfoLabel->sceneObject());
}

}  // namespace client
