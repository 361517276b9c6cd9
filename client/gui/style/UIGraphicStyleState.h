// A named appearance of a graphic, as an asset. A group contains the states of one kind of control.
#pragma once

#include "client/Common.h"
#include "engine/math/Color.h"
#include "engine/math/Vec.h"
#include "engine/render/Material.h"

namespace engine {
class Graphic;
}  // namespace engine

namespace client {

class UIGraphicStyleStateBriskBehaviour;

class UIGraphicStyleState : public Asset {
public:
    enum class SelectableInteractableMode { DontCare = 0, Disable = 1, Enable = 2 };
    enum class OnChangeStateAnimationMode { None = 0, DOTweenPunchScale = 1, DOTweenShakeScale = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(SelectableInteractableMode, DontCare, Disable, Enable)
    BOOST_DESCRIBE_NESTED_ENUM(OnChangeStateAnimationMode, None, DOTweenPunchScale, DOTweenShakeScale)

    std::string m_StateName;  // the state's name; if empty, the asset's name is used
    Strong<Material> material;
    bool applySpriteMaterial = false;                     // images only
    std::string spriteMaterialGroupID, spriteMaterialID;  // an empty id removes the sprite material
    std::string fontMaterialKeyword;                      // for the texts below the graphic
    Color color = Color::white;
    SelectableInteractableMode selectableInteractableMode = SelectableInteractableMode::DontCare;
    // Animation of the graphic's scale when the state begins.
    OnChangeStateAnimationMode onChangeStateEventMode = OnChangeStateAnimationMode::None;
    float m_Duration = 1;
    Vec3 m_ChangeStateEvent_v0 = Vec3::one;  // strength
    float m_ChangeStateEvent_f0 = 1;         // how often the scale swings during the animation
    float m_ChangeStateEvent_f1 = 1;         // a punch's elasticity, a shake's randomness
    float m_ChangeStateEvent_f2 = 1;         // above 0: a shake becomes weaker until it ends

    const std::string& stateName() const { return m_StateName.empty() ? name() : m_StateName; }
    bool HasDOTween() const { return onChangeStateEventMode != OnChangeStateAnimationMode::None; }
    // Applies everything except material, colour and keyword; the owner applies those together with its events.
    void Apply(Graphic& graphic, UIGraphicStyleStateBriskBehaviour& owner, bool runStateChangeAnim) const;

    BOOST_DESCRIBE_CLASS(UIGraphicStyleState, (Asset),
                         (m_StateName, material, applySpriteMaterial, spriteMaterialGroupID, spriteMaterialID,
                          fontMaterialKeyword, color, selectableInteractableMode, onChangeStateEventMode, m_Duration,
                          m_ChangeStateEvent_v0, m_ChangeStateEvent_f0, m_ChangeStateEvent_f1, m_ChangeStateEvent_f2),
                         (), ())

private:
    void Animate(Graphic& graphic, UIGraphicStyleStateBriskBehaviour& owner) const;
};

class UIGraphicStyleStateGroup : public Asset {
public:
    std::vector<Strong<UIGraphicStyleState>> states;
    bool aquireSpriteMaterialGroupFromWindows = false;

    // The groups for graphics that have no group of their own.
    static inline std::vector<Strong<UIGraphicStyleStateGroup>> defaults;

    // Return the first match, or null.
    UIGraphicStyleState* Find(const std::string& stateName) const;
    UIGraphicStyleState* Find(UIGraphicStyleState::SelectableInteractableMode selectState) const;

    BOOST_DESCRIBE_CLASS(UIGraphicStyleStateGroup, (Asset), (states, aquireSpriteMaterialGroupFromWindows), (), ())
};

}  // namespace client
