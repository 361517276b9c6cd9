// Operations on the client's own controls in the children of a widget.
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/gui/controls/OrbFill.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "client/gui/kit/ChildOperations.h"
#include "client/gui/kit/WidgetOperations.h"
#include "client/gui/lists/CSGUISimpleList.h"
#include "client/gui/lists/EnhancedScrollerLua.h"
#include "client/gui/windows/CSGUIItemIcon.h"
#include "client/ui/display/GraphicMaterials.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "client/ui/text/LinkImageText.h"
#include "client/ui/text/StyledTexts.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "client/ui/touch/CSGUIClicker.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "client/ui/touch/ScratchCard.h"

namespace client {
namespace {

// Pictures here come from sprite animations or from files. A flag that goes with a picture is
// stored on the component first and the start call follows, so the flag already holds when the
// picture appears.
void AddLoadedPictures(ChildOperations& widget) {
    widget.Add(
        "SetChildAnimationID", +[](SpriteAnimationPlayerBase& player, int id) {
            // Id 0 leaves the player as it is. The form with isNative below hands 0 on to
            // PlayNumber like other ids.
            if (id != 0) player.PlayNumber(id);
        });
    widget.Add(
        "SetChildAnimationID", +[](SpriteAnimationPlayerBase& player, int id, bool isNative) {
            player.IsSetNative = isNative;
            player.PlayNumber(id);
        });
    widget.Add("StopChildAnimation", &SpriteAnimationPlayerBase::DisableVisible);
    widget.Add(
        "SetChildAnimationSyncParentScale",
        +[](SpriteAnimationPlayer& player, bool value) { player.syncParentLocalScale = value; });
    // The script's first string is accepted but not used: the loader gets the path type and the
    // file name.
    widget.Add(
        "SetChildRawImage", +[](CSGUIRawImageLoader& loader, PathType pathType, const std::string&,
                                const std::string& filename, bool isNative) {
            loader.loadFinishIsNativeSize = isNative;
            loader.LoadTexture(pathType, filename, "", 0, 1);
        });
}

// Sets a material of the game's library by its name. Without a name, the graphic gets its own material back.
void SetMaterial(CSGUIWidgetBase& self, int index, const std::optional<std::string>& name) {
    Graphic* graphic = self.GetChildGraphic(index);
    if (!graphic) throw MissingObject(fmt::format("child {} of {} has no graphic", index, self.name()));
    // A missing and an empty name take the same branch, so *name is read only when the optional
    // holds a value.
    if (name.value_or("").empty())
        graphic->SetMaterial(nullptr);
    else
        MaterialConfigLoader::SetMaterial(*graphic, *name);
}

void AddMaterials(ChildOperations& widget) {
    // Both names run the same function, so scripts see no difference between a material and a
    // shared material.
    widget.AddPlain("SetChildGraphicMaterial", SetMaterial);
    widget.AddPlain("SetChildGraphicSharedMaterial", SetMaterial);
    widget.Add(
        "SetChildGraphicKeyword", +[](Graphic& graphic, const std::string& keyword, bool enable) {
            // The first call adds the component and later calls find it again, so all keywords of
            // a child go through one SetGraphicMaterialProperty.
            graphic.sceneObject().GetOrAddComponent<SetGraphicMaterialProperty>().SetKeyword(keyword, enable);
        });
    widget.Add(
        "SetChildImageMaterialSetter",
        +[](UIImage& image, const std::string& property, float value, bool tweenedByAnimationCurve) {
            const SceneObject& object = image.sceneObject();
            // More than one setter can carry the same key, and each match gets the value. Without
            // a match nothing changes and the script sees no error.
            for (auto* setter : object.GetComponentsInChildren<ImageMaterialSetter>(!object.activeInHierarchy()))
                if (setter->m_PropertyKey == property) setter->SetProperty(value, tweenedByAnimationCurve);
        });
    widget.Add("SetChildTextGray", &TextEx::SetGray);
    widget.Add("SetChildTMPGradient", &TextMeshProGradient::SetGradient);
    widget.AddOptional("SetChildTMPGradientAdvance", &TextMeshProGradientAdvance::ResetGradient);
}

void AddGauges(ChildOperations& widget) {
    widget.Add("SetOrbFill", &OrbFill::SetFill);
    // The handler joins those already on progressChanged; after two calls with different handlers,
    // both are told of the progress.
    widget.Add(
        "SetChildEraseProgress",
        +[](ScratchCard& card, const std::function<void(float share)>& handler) { card.progressChanged.Add(handler); });
    // Switches the ScratchCard component and leaves the active state of its scene object alone.
    widget.Add("SetChildEraseProgressIsShow", +[](ScratchCard& card, bool flag) { card.SetEnabled(flag); });
}

void AddLists(ChildOperations& widget) {
    widget.Add("GetChildEnhanceScrollerLua", +[](EnhancedScrollerLua& list) { return &list; });
    // Asks the child for no more than a Transform, because the icon is then searched for from the
    // child's scene object and need not be named by the index itself.
    widget.Add(
        "GetChildItemIcon",
        +[](Transform& child) { return ChildOperations::FindInside<CSGUIItemIcon>(child.sceneObject()); });
    widget.Add(
        "SetChildSimpleList", +[](CSGUISimpleList& list, int count, bool isClear) {
            // Clearing comes first, so that SetListData starts with an emptied item cache.
            if (isClear) list.ClearItemCache();
            list.SetListData(count);
        });
    widget.Add("SetChildRefreshList", &CSGUISimpleList::RefreshItem);
    widget.Add("SetChildSimpleListAndWinlua", &CSGUISimpleList::SetListDataAndWinlua);
}

using Click = std::function<void()>;

void AddFingers(ChildOperations& widget) {
    widget.AddOptional(
        "SetChildDragClick", +[](CSGUIDragListeners& listeners, const Click& click, bool removeAllListeners) {
            // Removal comes before the addition, or it would take the new listener away too. With
            // the flag set and no function, the event ends up without listeners; with neither,
            // nothing changes.
            if (removeAllListeners) listeners.OnClick.RemoveAllListeners();
            if (click) listeners.OnClick.Add(click);
        });
    // Sets the listeners of the CSGUIClicker at the path `name` below the widget. An omitted function leaves the event
    // as it is.
    widget.AddPlain(
        "SetClickerEvent", +[](CSGUIWidgetBase& self, const std::string& name, const Click& down, const Click& click,
                               const Click& up, const Click& exit) {
            const Transform* child = self.transform().Find(name);
            CSGUIClicker* clicker = child ? child->GetComponent<CSGUIClicker>() : nullptr;
            // A wrong path and an object without a CSGUIClicker both arrive here as a null clicker
            // and give the same error.
            if (!clicker) throw MissingObject(fmt::format("{} has no clicker \"{}\"", self.name(), name));
            // The four events may differ in type, hence auto&. The inner auto... drops whatever
            // arguments an event passes, since the script's functions take none. The listener is
            // captured by copy because the event calls it long after this reference has ended.
            auto replace = [](auto& event, const Click& listener) {
                if (!listener) return;
                event.RemoveAllListeners();
                event.Add([listener](auto...) { listener(); });
            };
            replace(clicker->OnDownEvent, down);
            replace(clicker->OnClickEvent, click);
            replace(clicker->OnUpEvent, up);
            replace(clicker->OnExitEvent, exit);
        });
}

// Only a LinkImageText has links; other texts are ignored.
void AddLinks(ChildOperations& widget) {
    widget.AddPlain(
        "SetChildLinkImageTextButtonClick",
        +[](CSGUIWidgetBase& self, int index, const std::function<void(const std::string&)>& click) {
            // The function is assigned, not added as for clickers and drags, so a text holds one
            // at a time and an empty function takes the earlier one away. A null text stays null
            // through dynamic_cast and is passed over.
            if (auto* text = dynamic_cast<LinkImageText*>(self.GetChildAnyText(index))) text->onButtonClick = click;
        });
    widget.AddPlain(
        "SetChildLinkImageTextHRefClick",
        +[](CSGUIWidgetBase& self, int index,
            const std::function<void(const std::string&, const std::string&)>& click) {
            if (auto* text = dynamic_cast<LinkImageText*>(self.GetChildAnyText(index))) text->onHRefClick = click;
        });
}

}  // namespace

// The groups register different names and don't depend on one another, so their order is free. The
// two forms of SetChildAnimationID stay together in one group.
void OfferWidgetParts() {
    ChildOperations widget;
    AddLoadedPictures(widget);
    AddMaterials(widget);
    AddGauges(widget);
    AddLists(widget);
    AddFingers(widget);
    AddLinks(widget);
}

}  // namespace client
