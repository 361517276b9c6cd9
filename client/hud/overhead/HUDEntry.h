// One named part of an overhead display, as listed in its template: a text, a bar, an icon. Its type decides how it is
// shown and hidden, and how it is reset when the display returns to its pool.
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
    std::string name;  // defaults to the object's name
    Ref<Component> comp;
    HUD_ComponentType type = HUD_ComponentType::None;  // None: derived from the object's components
    // index in the template's list, and number of its bit in the visibility flags
    int index = 0;
    bool initialFlag = false;       // for bars: whether the first value has been set
    Color ownColor = Color::white;  // the template's colour
    Strong<Sprite> ownBarSprite;
    std::string ownWords;

    // Completes `name` and `type`, sets `comp` to the component that the type needs, and stores the template's colour,
    // sprite and text for Reset().
    void Prepare();
    SceneObject& object() const { return comp->sceneObject(); }
    template <class T>
    T* As() const {
        return dynamic_cast<T*>(comp.get());
    }
    void SetVisible(bool visible) const;
    void SetColor(const Color& color) const;
    void SetIcon(const std::string& icon) const;  // images only; an empty name removes the icon
    void Reset();

private:
    void FindKind();
};
BOOST_DESCRIBE_STRUCT(HUD_ComponentInfo, (), (name, comp, type))

}  // namespace client
