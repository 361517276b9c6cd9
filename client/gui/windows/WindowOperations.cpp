// Script operations on the sprites and sprite animations listed in a window's template, besides the members of
// CSGUIWindowLua.
#include "client/gui/kit/WidgetOperations.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "engine/lua/ScriptClass.h"

namespace client {
namespace {

void SetImageSprite(CSGUIWindowLua& window, UIImage& image, int sprite, bool nativeSize) {
    image.SetOverrideSprite(window.GetPrefabSprite(sprite));
    if (nativeSize) image.SetNativeSize();
}
void FindAndSetImageSprite(CSGUIWindowLua& window, const std::string& path, int sprite, bool nativeSize) {
    const Transform* child = window.transform().Find(path);
    auto* image = child ? child->GetComponent<UIImage>() : nullptr;
    if (!image) throw MissingObject(fmt::format("{} has no image \"{}\"", window.name(), path));
    SetImageSprite(window, *image, sprite, nativeSize);
}
void SetChildImageSprite(CSGUIWindowLua& window, int child, int sprite, bool isNative) {
    UIImage* image = window.GetChildImage(child);
    Sprite* shown = window.GetPrefabSprite(sprite);
    if (!image || !shown) return;
    image->SetSprite(shown);
    if (isNative) image->SetNativeSize();
}

Sprite* GetSprite(CSGUIWindowLua& window, int sprite) {
    if (Sprite* found = window.GetPrefabSprite(sprite)) return found;
    throw OutOfRange(fmt::format("{} has no sprite {}", window.name(), sprite));
}
// Despite the name, the sprite is shown by the child's image: windows have no sprite renderers.
void SetChildSpriteRenderer(CSGUIWindowLua& window, int child, int sprite) {
    window.SetChildSprite(child, GetSprite(window, sprite), false);
}

SpriteAnimationPlayerBase* PlayerOf(CSGUIWindowLua& window, int child) {
    const Transform* found = window.GetChildTransform(child);
    return found ? found->GetComponent<SpriteAnimationPlayerBase>() : nullptr;
}
void PlayAnimation(CSGUIWindowLua& window, int child, int animation, bool loop) {
    SpriteAnimationPlayerBase* player = PlayerOf(window, child);
    if (!player) return;
    if (animation < 0 || animation >= int(window.SpriteAnimationPrefabArray.size()))
        throw OutOfRange(fmt::format("{} has no sprite animation {}", window.name(), animation));
    const Strong<SpriteAnimation> played = window.SpriteAnimationPrefabArray[size_t(animation)];
    if (played) played->loop = loop;
    player->PlayAnimation(played.get());
}
void StopAnimation(CSGUIWindowLua& window, int child) {
    if (SpriteAnimationPlayerBase* player = PlayerOf(window, child)) player->DisableVisible();
}
void SetAnimationID(CSGUIWindowLua&, const SceneObject& object, int animationID) {
    auto* player = object.GetComponent<SpriteAnimationPlayerBase>();
    if (!player) throw MissingObject(object.name() + " plays no sprite animations");
    player->PlayNumber(animationID);
}

}  // namespace

void OfferWindowOperations() {
    ExtendClass<CSGUIWindowLua>([](script::ClassBinding& window) {
        auto add = [&](const char* name, auto operation) {
            script::AddMember<CSGUIWindowLua>(window, name, operation);
        };
        add("SetImageSpriteFromPrefab", SetImageSprite);
        add("FindAndSetImageSpriteFromPrefab", FindAndSetImageSprite);
        add("SetChildImageSprite", SetChildImageSprite);
        add("GetSpritePrefabByIndex", GetSprite);
        add("SetChildSpriteRenderByIndex", SetChildSpriteRenderer);
        add("SetChildSpriteAnimationPrefabIndex", PlayAnimation);
        add("StopChildSpriteAnimation", StopAnimation);
        add("SetAnimationID", SetAnimationID);
    });
}

}  // namespace client
