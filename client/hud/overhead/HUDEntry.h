// One named part of an overhead display, as its template lists it: a text, a bar, an icon. What it is decides how it is
// shown, and what is left of it when the display goes back to its pool.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/ui/Sprite.h"

namespace engine {
class AnyText;
class Graphic;
}  // namespace engine

namespace client {

enum class HUD_ComponentType {
    None = 0,
    Text = 1,
    CSGUIImage = 2,
    Progress = 3,
    SpriteAnimation = 4,
    ScalableGameObject = 5,
    LayoutGroup = 6,
    CanvasGroup = 7,
    GameObject = 8,
    Graphic = 9,
    TemporaryBlock = 10,
    TextMeshProOsprey = 11,
    Button = 12
};
BOOST_DESCRIBE_ENUM(HUD_ComponentType, None, Text, CSGUIImage, Progress, SpriteAnimation, ScalableGameObject,
                    LayoutGroup, CanvasGroup, GameObject, Graphic, TemporaryBlock, TextMeshProOsprey, Button)

struct HUD_ComponentInfo {
    std::string name;  // that of its object, if not said otherwise
    Ref<Component> comp;
    HUD_ComponentType type = HUD_ComponentType::None;  // found out from the object, unless it is what is said
    int index = 0;                                     // its place in the list, and its bit
    bool initialFlag = false;                          // a bar that has had its first value
    Color ownColor = Color::white;                     // as the template has it
    Strong<Sprite> ownBarSprite;
    std::string ownWords;

    // Names the part, and finds what it is and which component does the work.
    void Prepare();
    SceneObject& object() const { return comp->sceneObject(); }
    template <class T>
    T* As() const {
        return dynamic_cast<T*>(comp.get());
    }
    void SetVisible(bool visible) const;
    void SetColor(const Color& color) const;
    void SetIcon(const std::string& icon) const;  // of an image; an empty name takes it away
    void Reset();

private:
    void FindKind();
};
BOOST_DESCRIBE_STRUCT(HUD_ComponentInfo, (), (name, comp, type))

}  // namespace client
