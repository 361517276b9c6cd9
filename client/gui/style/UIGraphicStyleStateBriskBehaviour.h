// Switches its graphic between named appearances, and fires events when one begins or ends:
//
//     tab.Apply("chosen", false, true);       // with the state's animation
//
// Applying the present state again has no effect unless `reset` is set.
#pragma once

#include "client/gui/display/SpriteMaterials.h"
#include "client/gui/style/UIGraphicStyleState.h"
#include "engine/core/SavedEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

// Whether the sprite material of an event is applied before the state's own material, instead of it, or after it.
enum class SpriteMaterialApplyMode {
    None = 0,
    BeforeStyleStateMaterial = 1,
    OverwriteStyleStateMaterial = 2,
    AfterStyleStateMaterial = 3
};
BOOST_DESCRIBE_ENUM(SpriteMaterialApplyMode, None, BeforeStyleStateMaterial, OverwriteStyleStateMaterial,
                    AfterStyleStateMaterial)

struct GraphicStyleStateChangeEvent {
    std::string stateName;
    SpriteMaterialApplyMode spriteMaterialApplyMode = SpriteMaterialApplyMode::None;
    std::string spriteMaterialGroupID, spriteMaterialID;
    SavedEvent stateEnterEvent, stateLeaveEvent;
};
BOOST_DESCRIBE_STRUCT(GraphicStyleStateChangeEvent, (),
                      (stateName, spriteMaterialApplyMode, spriteMaterialGroupID, spriteMaterialID, stateEnterEvent,
                       stateLeaveEvent))

class UIGraphicStyleStateBriskBehaviour : public Component {
public:
    std::string initialStateName;
    bool aquireSpriteMaterialGroupFromWindows = false;  // takes the group of the nearest widget above
    Strong<CSGUISpriteMaterialGroup> m_LocalSpriteMaterialGroup;
    std::vector<GraphicStyleStateChangeEvent> m_GraphicStyleStateChangeEvent;
    Strong<UIGraphicStyleState> currentState;
    Strong<UIGraphicStyleStateGroup> group;

    void Apply(const std::string& stateName, bool reset, bool runStateChangeAnim);

    // ---- called by the states (UIGraphicStyleState)
    void ApplySpriteMaterial(const std::string& groupID, const std::string& id);
    void FinishAnimations();
    void Keep(Tween tween);  // stores a running tween, which FinishAnimations or OnDestroy then ends

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(UIGraphicStyleStateBriskBehaviour, (Component),
                         (initialStateName, aquireSpriteMaterialGroupFromWindows, m_LocalSpriteMaterialGroup,
                          m_GraphicStyleStateChangeEvent, currentState, group, Apply),
                         (), ())

private:
    void AquireSpriteMaterialGroup();
    void ChangeState(const std::string& before, const std::string& now);
    void ShowState(const GraphicStyleStateChangeEvent* entering);
    void SetFontKeyword(const std::string& keyword);

    Ref<Graphic> m_Graphic;
    std::vector<Tween> m_RunningTweener;
    std::string m_CurrentStateName, m_LastMaterialKeyword;
    bool m_HasAquireSpriteMaterialGroup = false, m_HasChildText = false;
    std::vector<Ref<TextMeshGraphic>> m_ChildText;
};

}  // namespace client
