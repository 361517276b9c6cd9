#include "client/figures/showcase/ShowCaseTypes.h"

#include "client/figures/showcase/CSGUI3DCircularDisplayStandUIComponent.h"
#include "client/figures/showcase/CSGUI3DShowCaseManager.h"
#include "client/gui/kit/ChildOperations.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/core/Lists.h"
#include "engine/lua/ScriptOffers.h"

namespace client {
namespace {

using View = CSGUI3DDisplayStandUIComponent;
using Carousel = CSGUI3DCircularDisplayStandUIComponent;
using Ids = std::vector<int>;  // the ids of body, weapon, wing, head, forearm and pelvis, in this order

void Show(View& view, int standID, const Ids& ids, float size, const Vec3& position, const Vec3& rotation, int animId,
          const Vec3& offset, float idle) {
    const DisplayParts parts{At(ids, 1), At(ids, 2), At(ids, 3), At(ids, 4), At(ids, 5)};
    view.SetTarget(standID, ids[0], parts, size, position, rotation, animId, offset, idle);
}

void AddModels(ChildOperations& widget) {
    widget.Add("SetChild3DDisplayStandAndIdle", Show);
    widget.Add(
        "SetChild3DDisplayStand",
        +[](View& view, int standID, const Ids& ids, float size, const Vec3& position, const Vec3& rotation, int animId,
            const Vec3& offset) { Show(view, standID, ids, size, position, rotation, animId, offset, -1); });
    widget.AddOptional(
        "SetChild3DDisplayStandWithPerspective", +[](View& view, int standID, const Ids& ids, float distance) {
            view.SetTargetWithPerspective(standID, ids, {}, {}, {}, distance, -1, -1, false);
        });
    widget.AddOptional(
        "SetChild3DDisplayStandWithPerspective",
        +[](View& view, int standID, const Ids& ids, const Vec3& position, const Vec3& rotation, const Vec3& offset,
            float distance, int animID, int idleID, bool preSetPosFlag) {
            view.SetTargetWithPerspective(standID, ids, position, rotation, offset, distance, animID, float(idleID),
                                          preSetPosFlag);
        });
    // Does nothing; still called by scripts.
    widget.Add("SetChild3DDisplayStandSystemInfo", +[](View&, int, const std::string&, const std::string&, float) {});
    widget.AddOptional("Clear3DDisplayCommon", &View::ClearCommonComponents);
    widget.AddOptional("SetChildHideAttchmentPoint", &View::HideModelAttchmentPoint);
    widget.AddOptional("Hide3DDisplayActor", &View::HideActor);
    widget.AddOptional("LoadChild3DDisplayStandAttachment", &View::LoadAttachment);
    // `pairs` contains body parts, each followed by the table id of its model.
    widget.AddOptional(
        "LoadChild3DDisplayStandAttachment", +[](View& view, const Ids& pairs) {
            for (size_t i = 0; i + 1 < pairs.size(); i += 2) view.LoadAttachment(eBodyParts(pairs[i]), pairs[i + 1]);
        });
    widget.AddOptional(
        "SetChild3DDisplayStandBodyPartLoaded",
        +[](View& view, const Delegate<void(int, int, bool)>& loaded) { view.onBodyPartLoaded = loaded; });
    widget.AddOptional(
        "SetChild3DDisplayStandSkillCompleted",
        +[](View& view, const Delegate<void(int)>& completed) { view.onSkillComplete = completed; });
    widget.AddOptional(
        "SetChild3DDisplayStandBodyAnimatorControllerNameTag",
        +[](View& view, const std::string& nameTag) { view.m_AnimatorControllerNameTag = nameTag; });
}

void AddMoves(ChildOperations& widget) {
    widget.AddOptional("Use3DDisplaySkill", &View::UseSkill);
    widget.AddOptional("SetIdleID", &View::SetIdleID);
    widget.AddOptional(
        "Play3DDisplayEffect", +[](View& view, const std::string& hangPoint, int effectId, float x, float y, float z) {
            view.PlayEffect(hangPoint, effectId, {x, y, z});
        });
    widget.AddOptional("Stop3DDisplayEffect", &View::StopEffet);
    widget.AddOptional("RemoveAll3DDisplayEffect", &View::RemoveAllEffect);
}

void AddStands(ChildOperations& widget) {
    widget.AddOptional("SetStandLocation", &View::SetStandLocation);
    widget.AddOptional(
        "PlayStandEffect", +[](View& view, int standID, int id, float x, float y, float z) {
            view.PlayStandEffect(standID, id, {x, y, z});
        });
    widget.AddOptional("PlayStandEffect", (void(View::*)(int, const Ids&)) & View::PlayStandEffect);
    widget.AddOptional("RemoveStandEffect", (void(View::*)(int, int)) & View::RemoveStandEffect);
    widget.AddOptional("RemoveStandEffect", (void(View::*)(int)) & View::RemoveStandEffect);
    widget.AddOptional("SnapToTarget", (void(View::*)(int)) & View::SnapToTarget);
    widget.AddOptional("SnapToTarget", (void(View::*)(int, float)) & View::SnapToTarget);
    widget.Add("SetChild3DDisplayCameraProjection", &View::SetProjection);
    widget.Add("SetChild3DDisplayCameraFov", &View::SetCameraFOV);
    widget.Add("SetChild3DDisplayCameraSize", &View::SetOrthographicSize);
    widget.AddOptional(
        "SetCSGUI3DShowCaseLight",
        +[](CSGUI3DShowCase& showcase, bool isControllerLight, bool lightState, int shadows) {
            showcase.SetLightControllerInfo(isControllerLight, lightState, LightShadows(shadows));
        });
}

void AddCarousel(ChildOperations& widget) {
    widget.AddOptional("SetChild3DCircularDisplayStandNum", &Carousel::Set3DDisplayStandNum);
    widget.AddOptional(
        "SetChild3DCircularDisplayStandRotationDuration",
        +[](Carousel& carousel, float time) { carousel.duration = time; });
    widget.AddOptional("SetChild3DCircularDisplayStandMoveToFrontByIndex", &Carousel::MoveToFrontByIndex);
    widget.AddOptional(
        "SetChild3DCircularDisplayStandMoveCompleteCallback",
        +[](Carousel& carousel, const Delegate<void(int)>& moved) { carousel.m_MoveCompleteCallback = moved; });
}

void AddFingers(ChildOperations& widget) {
    widget.AddOptional(
        "SetChildRotationSpeed", +[](View& view, float rotationSpeed) { view.RotationSpeed = rotationSpeed; });
    // Lets a drag on this widget's image turn a preview in another window.
    widget.AddPlain(
        "SetChildOnDragAction", +[](CSGUIWidgetBase& self, int imgDragIdx, SceneObject* winObj,
                                    int standUIComponentIndex, float rotationSpeed) {
            if (!winObj) return;
            auto& picture = ChildOperations::Needed<CSGUIDragListeners>(self, imgDragIdx);
            auto* window = winObj->GetComponent<CSGUIWidgetBase>();
            if (!window) throw MissingObject(fmt::format("{} is no widget", winObj->name()));
            View& view = ChildOperations::Needed<View>(*window, standUIComponentIndex);
            view.RotationSpeed = rotationSpeed;
            picture.OnDragAction = {&view, &View::Turn};
        });
}

void OfferChildOperations() {
    ChildOperations widget;
    AddModels(widget);
    AddMoves(widget);
    AddStands(widget);
    AddCarousel(widget);
    AddFingers(widget);
}

}  // namespace

void RegisterShowCaseTypes() {
    Register<CSGUI3DDisplayStand>("CSGUI3DDisplayStand");
    Register<CSGUI3DLayeredDisplayStand>("CSGUI3DLayeredDisplayStand");
    Register<CSGUI3DShowCase>("CSGUI3DShowCase").Ignored("m_usedChunkIndex", "usingLayer");
    Register<CSGUI3DShowCaseManager>("CSGUI3DShowCaseManager");
    Register<CSGUI3DShowCaseCreator>("CSGUI3DShowCaseCreator");
    Register<CSGUI3DDisplayStandUIComponent>("CSGUI3DDisplayStandUIComponent");
    Register<CSGUI3DCircularDisplayStandUIComponent>("CSGUI3DCircularDisplayStandUIComponent");
    OfferToScripts<CSGUI3DDisplayStandUIComponent>();
    OfferToScripts(OfferChildOperations);
}

}  // namespace client
