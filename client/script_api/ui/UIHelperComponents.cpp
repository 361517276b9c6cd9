/*
 * Gives scripts access to the components of a scene object. Component types are either looked up
 * by name in the engine's type registry or fixed in the code. Adding keeps a component that is
 * already present, and removing one that is absent does nothing. The chat functions pass their
 * arguments on to the list item on the given transform, which must exist.
 */
#include "client/chat/ui/ChatActorViews.h"
#include "client/common/components/ScreenSnap.h"
#include "client/script_api/ui/UIHelper.h"
#include "client/ui/display/GraphicMaterials.h"
#include "engine/core/Errors.h"

namespace client {

// ---- components in general

static const Type& Named(const std::string& name) {
    const Type* type = Type::Find(name);
    if (!type) throw KeyNotFound(fmt::format("there is no class \"{}\"", name));
    return *type;
}
Component* UIHelperComponents::AddComponent(SceneObject& root, const std::string& type) {
    // The name is resolved first, so an unknown one throws KeyNotFound before the object is
    // changed.
    Component* present = root.GetComponent(Named(type));
    return present ? present : &root.AddComponent(Named(type));
}
void UIHelperComponents::DestoryCompoment(SceneObject& root, const std::string& type) {
    // Unlike AddComponent, an unknown name does not throw here: known stays null, so nothing is
    // found or destroyed.
    const Type* known = Type::Find(type);
    if (Component* found = known ? root.GetComponent(*known) : nullptr) Destroy(*found);
}
void UIHelperComponents::RemoveImage(SceneObject& root) {
    if (auto* image = root.GetComponent<UIImage>()) DestroyImmediate(*image);
}
void UIHelperComponents::RemoveCSGUIImage(SceneObject& root) {
    if (auto* image = root.GetComponent<CSGUIImage>()) DestroyImmediate(*image);
}

// ---- particular components

CSGUIUISkinLoader* UIHelperComponents::AddCSGUIUISkinLoaderCompoment(SceneObject& root) {
    auto& picture = root.GetOrAddComponent<RawImage>();
    auto& loader = root.GetOrAddComponent<CSGUIUISkinLoader>();
    // Assigned on every call, so a loader that was already present is also pointed at this
    // object's own RawImage.
    loader.rawImage = &picture;
    return &loader;
}
CircleRoulette2023* UIHelperComponents::AddCircleRoulette2023(SceneObject& root) {
    return &root.GetOrAddComponent<CircleRoulette2023>();
}
SafeAreaAdapter* UIHelperComponents::AddSafeAreaAdapterCompoment(SceneObject& root) {
    return &root.GetOrAddComponent<SafeAreaAdapter>();
}
void UIHelperComponents::RemoveSafeAreaAdapterCompoment(SceneObject& root) {
    if (auto* adapter = root.GetComponent<SafeAreaAdapter>()) Destroy(*adapter);
}
void UIHelperComponents::AddActorSceneScreenSnapContainSafeAreaCompoment() {
    const SceneObject* root = SceneObject::Find("GUI_ROOT");
    // A missing GUI_ROOT and a missing ScreenSnap below it both leave snap null and end in the
    // same exception.
    const ScreenSnap* snap = root ? root->GetComponentInChildren<ScreenSnap>() : nullptr;
    if (!snap || !snap->screenSnapContain) throw MissingObject("GUI_ROOT has no ScreenSnap with a screenSnapContain");
    // The adapter goes on the snap's container, not on GUI_ROOT. Init runs on each call, even if
    // the adapter was there before.
    snap->screenSnapContain->GetOrAddComponent<SafeAreaAdapter>().Init(true, false, 0);
}
void UIHelperComponents::SetGraphicMaterialKeyword(SceneObject& root, const std::string& keyword, bool enable) {
    // The helper component is added even when the keyword is being switched off.
    root.GetOrAddComponent<SetGraphicMaterialProperty>().SetKeyword(keyword, enable);
}

// ---- players in the chat's lists

static ChatWindowActorListItem& Item(const Transform& transform) {
    // Throws instead of returning null, so the three callers below can use the reference
    // unchecked.
    if (auto* item = transform.GetComponent<ChatWindowActorListItem>()) return *item;
    throw MissingObject(transform.name() + " has no ChatWindowActorListItem");
}
void UIHelperComponents::ChatActorItem_Initialize(const Transform& transform, const std::string& name,
                                                  const std::string& level, const std::string& icon,
                                                  const std::string& state, int whichBG) {
    Item(transform).Initialize(name, level, icon, state, whichBG);
}
void UIHelperComponents::ChatActorItem_RefreshState(const Transform& transform, const std::string& state, int whichBG) {
    Item(transform).RefreshState(state, whichBG);
}
void UIHelperComponents::ChatActorItem_SetMarker(const Transform& transform, bool flag) {
    Item(transform).SetMarker(flag);
}

}  // namespace client
