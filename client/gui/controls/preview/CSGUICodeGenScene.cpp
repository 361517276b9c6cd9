#include "client/gui/controls/preview/CSGUICodeGenScene.h"

#include "client/gui/windows/CSGUIWindowBase.h"
#include "engine/core/Instantiate.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/AnyText.h"

namespace client {

void CSGUICodeGenTab::PreviewExecute(const CSGUICodeGenTabConfig& tab, bool flag) {
    for (const TabOperation& each : tab.tabOperations)
        if (each.IsShowWindowOp() && each.m_WindowObject) each.m_WindowObject->SetActive(flag);
}

static const SceneObject* TabTemplate(const SceneObject& window) {
    const auto* widget = window.GetComponent<CSGUIWidgetBase>();
    if (!widget) return nullptr;
    for (const Ref<Transform>& each : widget->TransformPrefabArray)
        if (each && each->name().starts_with("Tab")) return &each->sceneObject();
    return nullptr;
}

SceneObject* CSGUICodeGenTab::MakeTab(const SceneObject& original, size_t number) {
    auto* group = targetGameObject->GetComponentInChildren<ToggleGroup>(true);
    if (!group) return nullptr;
    SceneObject& tab = Instantiate(original, {.parent = &group->transform()});
    tab.SetActive(true);
    if (auto* text = tab.GetComponentInChildren<AnyText>(true)) text->SetText(tabList[number].label);
    if (auto* toggle = tab.GetComponentInChildren<Toggle>(true)) {
        toggle->SetGroup(group);
        toggle->SetIsOn(false);
        toggle->onValueChanged.Add([self = Ref<CSGUICodeGenTab>(this), number](bool on) {
            if (self && number < self->tabList.size()) PreviewExecute(self->tabList[number], on);
        });
    }
    return &tab;
}

void CSGUICodeGenTab::PreviewSelect(int selectIndex) {
    for (const Ref<SceneObject>& old : made_)
        if (old) DestroyImmediate(*old);
    made_.clear();
    if (!targetGameObject) return;
    const SceneObject* original = TabTemplate(*targetGameObject);
    for (size_t i = 0; i < tabList.size(); ++i) {
        PreviewExecute(tabList[i], false);
        made_.emplace_back(original ? MakeTab(*original, i) : nullptr);
    }
    const size_t chosen = size_t(selectIndex < 0 ? defaultSelectedIndex : selectIndex);
    if (chosen >= made_.size() || !made_[chosen]) return;
    if (auto* toggle = made_[chosen]->GetComponentInChildren<Toggle>(true)) toggle->SetIsOn(true);
}

void CSGUICodeGenScene::SetupPreviewScene() {
    if (std::exchange(m_HasSetupScene, true)) return;
    CSGUICodeGenTab* last = nullptr;
    for (const Ref<CSGUICodeGenTab>& tab : tabs) {
        if (!tab) continue;
        if (tab->targetGameObject) tab->targetGameObject->SetActive(tab->tabDepthIndex == 0);
        if (tab->tabDepthIndex == 0) last = tab.get();
    }
    if (last) last->PreviewSelect(-1);
}

}  // namespace client
