// Gives its graphic one of several named looks, and tells who listens that one came or went:
//
//     tab.Apply("chosen", false, true);       // with the movement that the look brings along
//
// A name that comes twice changes nothing, unless the look is to be set anew.
#pragma once

#include "client/gui/display/SpriteMaterials.h"
#include "client/gui/style/UIGraphicStyleState.h"
#include "engine/core/SavedEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/text/TextMeshGraphic.h"

namespace client {

// When a look's event brings a sprite material: before the look's own material, in its place, or after it.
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
    bool aquireSpriteMaterialGroupFromWindows = false;  // that of the widget above
    Strong<CSGUISpriteMaterialGroup> m_LocalSpriteMaterialGroup;
    std::vector<GraphicStyleStateChangeEvent> m_GraphicStyleStateChangeEvent;
    Strong<UIGraphicStyleState> currentState;
    Strong<UIGraphicStyleStateGroup> group;

    void Apply(const std::string& stateName, bool reset, bool runStateChangeAnim);

    // ---- for the looks
    void ApplySpriteMaterial(const std::string& groupID, const std::string& id);
    void FinishAnimations();
    void Keep(Tween tween);  // it ends with this component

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
