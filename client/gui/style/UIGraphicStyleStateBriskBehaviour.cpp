#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"

#include "client/gui/kit/CSGUIWidgetBase.h"

namespace client {

using My = UIGraphicStyleStateBriskBehaviour;

void My::Awake() {
    m_Graphic = GetComponent<Graphic>();
    if (currentState)
        Apply(currentState->stateName(), true, false);
    else if (!initialStateName.empty())
        Apply(initialStateName, true, false);
}

void My::OnDestroy() {
    for (const Tween& each : m_RunningTweener) each.Kill();
}

void My::FinishAnimations() {
    for (const Tween& each : std::exchange(m_RunningTweener, {})) each.Kill(true);
}
void My::Keep(Tween tween) {
    m_RunningTweener.push_back(tween);
}

void My::AquireSpriteMaterialGroup() {
    if (!aquireSpriteMaterialGroupFromWindows || std::exchange(m_HasAquireSpriteMaterialGroup, true)) return;
    for (const Transform* at = &transform(); at; at = at->parent())
        if (const auto* widget = at->GetComponent<CSGUIWidgetBase>()) {
            m_LocalSpriteMaterialGroup = widget->m_CSGUISpriteMaterialGroup;
            return;
        }
}

void My::ApplySpriteMaterial(const std::string& groupID, const std::string& id) {
    auto* image = dynamic_cast<UIImage*>(m_Graphic.get());
    if (image && m_LocalSpriteMaterialGroup && !id.empty()) m_LocalSpriteMaterialGroup->Apply(groupID, id, *image);
}

void My::Apply(const std::string& stateName, bool reset, bool runStateChangeAnim) {
    if (reset) m_CurrentStateName.clear();
    if (stateName == m_CurrentStateName) return;
    AquireSpriteMaterialGroup();
    if (UIGraphicStyleState* found = group ? group->Find(stateName) : nullptr) {
        currentState = found;
        if (m_Graphic) currentState->Apply(*m_Graphic, *this, runStateChangeAnim);
    }
    // The name is stored first: a listener may apply the next state.
    const std::string before = std::exchange(m_CurrentStateName, stateName);
    ChangeState(before, stateName);
}

void My::ChangeState(const std::string& before, const std::string& now) {
    auto find = [&](const std::string& name) {
        auto found = std::find_if(m_GraphicStyleStateChangeEvent.begin(), m_GraphicStyleStateChangeEvent.end(),
                                  [&](const GraphicStyleStateChangeEvent& each) { return each.stateName == name; });
        return name.empty() || found == m_GraphicStyleStateChangeEvent.end() ? nullptr : &*found;
    };
    if (GraphicStyleStateChangeEvent* leaving = find(before)) {
        auto* image = dynamic_cast<UIImage*>(m_Graphic.get());
        if (image && leaving->spriteMaterialApplyMode != SpriteMaterialApplyMode::None)
            image->SetOverrideSprite(nullptr);
        const Ref<My> self = this;
        leaving->stateLeaveEvent.Invoke();
        if (!self || m_CurrentStateName != now) return;
    }
    GraphicStyleStateChangeEvent* entering = find(now);
    ShowState(entering);
    if (entering) entering->stateEnterEvent.Invoke();
}

void My::ShowState(const GraphicStyleStateChangeEvent* entering) {
    using enum SpriteMaterialApplyMode;
    const SpriteMaterialApplyMode mode = entering ? entering->spriteMaterialApplyMode : None;
    const bool wearsMaterial = m_Graphic && !dynamic_cast<TextMeshGraphic*>(m_Graphic.get());
    auto wearSprite = [&] { ApplySpriteMaterial(entering->spriteMaterialGroupID, entering->spriteMaterialID); };
    if (wearsMaterial && (mode == BeforeStyleStateMaterial || mode == OverwriteStyleStateMaterial)) wearSprite();
    if (wearsMaterial && currentState && mode != OverwriteStyleStateMaterial)
        m_Graphic->SetMaterial(currentState->material.get());
    if (wearsMaterial && mode == AfterStyleStateMaterial) wearSprite();
    if (!currentState) return;
    if (m_Graphic) m_Graphic->SetColor(currentState->color);
    SetFontKeyword(currentState->fontMaterialKeyword);
}

void My::SetFontKeyword(const std::string& keyword) {
    if (keyword == m_LastMaterialKeyword) return;
    if (!std::exchange(m_HasChildText, true))
        for (TextMeshGraphic* each : sceneObject().GetComponentsInChildren<TextMeshGraphic>(true))
            m_ChildText.emplace_back(each);
    for (const Ref<TextMeshGraphic>& each : m_ChildText) {
        if (!each) continue;
        if (!m_LastMaterialKeyword.empty()) each->fontMaterial().DisableKeyword(m_LastMaterialKeyword);
        if (!keyword.empty()) each->fontMaterial().EnableKeyword(keyword);
    }
    m_LastMaterialKeyword = keyword;
}

}  // namespace client
