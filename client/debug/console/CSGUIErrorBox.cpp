#include "client/debug/console/CSGUIErrorBox.h"

#include "client/debug/console/BriskDebugTCP.h"
#include "client/debug/console/Labels.h"
#include "client/debug/statistics/PerformanceOverlay.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "engine/core/Transform.h"
#include "engine/input/Gestures.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/controls/Toggle.h"

namespace client {
namespace {

std::string UnderFinger(int index) {
    const auto picked = Gestures::UnderFinger(index);
    if (!picked) return "null";
    if (picked->interfaceElement) return "UI=" + CSGUIErrorBox::PathOf(picked->interfaceElement->transform());
    if (picked->sceneObject) return "GO=" + CSGUIErrorBox::PathOf(picked->sceneObject->transform());
    return "Not Touching";
}

}  // namespace

std::string CSGUIErrorBox::PathOf(const Transform& place) {
    std::string path;
    const Transform* at = &place;
    for (int count = 1;; ++count, at = at->parent()) {
        path = at->name() + path;
        if (!at->parent()) return path;
        path = "/" + path;
        if (count == 5) return ".." + path;
    }
}

void CSGUIErrorBox::Start() {
    instance_ = this;
    if (m_LeftButton)
        m_LeftButton->onClick.Add({[box = Ref<CSGUIErrorBox>(this)] {
            if (box) box->Page(-1);
        }});
    if (m_RightButton)
        m_RightButton->onClick.Add({[box = Ref<CSGUIErrorBox>(this)] {
            if (box) box->Page(1);
        }});
    if (m_ShowButton) {
        m_ShowButton->onClick.Add({this, &CSGUIErrorBox::ToggleContent});
        m_ShowButtonText = m_ShowButton->sceneObject().GetComponentInChildren<Text>(true);
    }
    if (m_PopupWhenErrorOccurToggleToggle)
        m_PopupWhenErrorOccurToggleToggle->onValueChanged.Add({this, &CSGUIErrorBox::OnPopupToggle});
    m_ScrollRect = sceneObject().GetComponentInChildren<ScrollRect>(true);
    if (!m_TextArea) m_TextArea = sceneObject().GetComponentInChildren<CSGUITextArea>(true);
    if (BriskDebugTCP* console = BriskDebugTCP::Instance()) console->EnableSelf();
    PerformanceOverlay::ToggleMode();
}

void CSGUIErrorBox::AddLog(const std::string& message) {
    sceneObject().SetActive(true);
    m_ErrorQueue.push_back(message);
}

void CSGUIErrorBox::Update() {
    for (const std::string& message : std::exchange(m_ErrorQueue, {})) Add(message);
    ShowCounters();
}

void CSGUIErrorBox::Add(const std::string& message) {
    messageBox.push_back(message);
    if (messageBox.size() > maxMessages) messageBox.pop_front();
    messageIndex = int(messageBox.size()) - 1;
    transform().SetAsLastSibling();
    if (m_ScrollRect) m_ScrollRect->SetNormalizedPosition({0, 1});
    const bool popsUp = m_PopupWhenErrorOccurToggleToggle && m_PopupWhenErrorOccurToggleToggle->isOn();
    if (popsUp && m_ContentRoot) m_ContentRoot->SetActive(true);
    Refresh();
}

void CSGUIErrorBox::Page(int step) {
    messageIndex = std::clamp(messageIndex + step, 0, std::max(int(messageBox.size()) - 1, 0));
    Refresh();
}
void CSGUIErrorBox::ToggleContent() {
    if (m_ContentRoot) m_ContentRoot->SetActive(!m_ContentRoot->activeSelf());
    Refresh();
}
void CSGUIErrorBox::OnPopupToggle(bool on) {
    if (on || !m_ContentRoot) return;
    m_ContentRoot->SetActive(false);
    Refresh();
}

void CSGUIErrorBox::Refresh() {
    if (messageIndex < 0 || messageIndex >= int(messageBox.size())) return;
    if (m_TextArea) m_TextArea->SetText(messageBox[size_t(messageIndex)]);
    Write(m_MessageCount, fmt::format("{}/{}", messageIndex + 1, messageBox.size()));
    const bool isShown = m_ContentRoot && m_ContentRoot->activeSelf();
    Write(m_ShowButtonText, isShown ? "隐藏错误框" : fmt::format("显示错误框:{}", messageBox.size()));
}

void CSGUIErrorBox::ShowCounters() {
    if (const EntityManager* world = EntityManager::Instance()) {
        int seen = 0;
        for (const auto& [handle, creature] : world->entities()) seen += creature && creature->IsVisible();
        Write(m_EntityCount, fmt::format("{}/{}", seen, world->entities().size()));
    }
    if (const auto& effects = EffectSystemLocator::effectManager)
        Write(m_EffectCount, std::to_string(effects->EffectObjectCount()));
    Write(m_TouchText, fmt::format("{}\t{}", UnderFinger(0), UnderFinger(1)));
}

}  // namespace client
