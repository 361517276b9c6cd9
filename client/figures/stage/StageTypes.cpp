#include "client/figures/stage/StageTypes.h"

#include "client/common/components/ScreenSnap.h"
#include "client/figures/stage/UIActorOther.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/figures/stage/UIStageActor.h"
#include "client/figures/stage/templates/UIActorPlayerWaterStepControl.h"
#include "client/figures/stage/templates/UIActorStageMirrorPlane.h"
#include "client/figures/stage/templates/UIActorStageRotationRoot.h"
#include "client/figures/stage/templates/UIActorStageSettings.h"
#include "client/gui/kit/ChildOperations.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/ui/CanvasGroup.h"

namespace client {

// Lets scripts turn a player's character preview by dragging over a widget.
static void OfferDragging() {
    ChildOperations widget;
    widget.AddOptional(
        "SetChildOnDragRotate", +[](CSGUIDragListeners& listeners, int playerIndex) {
            if (UIActorScene* scene = UIActorScene::Instance()) scene->SetDragRotationAction(playerIndex, listeners);
        });
}

void RegisterActorStageTypes() {
    Register<UIActorScene>("ActorSystem.UIActorScene");
    Register<UIActorPlayer>("ActorSystem.UIActorPlayer");
    Leads<UIActorPlayer>("layer", {"m_RendererLayerName"});
    Register<UIActorOther>("ActorSystem.UIActorOther");
    Register<UIActorCamera>("ActorSystem.UIActorCamera");
    Register<UIActorStage>("ActorSystem.UIActorStage");
    Register<UIActorPlayerWaterStepControl>("ActorSystem.UIActorPlayerWaterStepControl");
    Register<UIActorStageSettings>("UIActorStageSettings");
    Register<UIActorSceneConfigBriskBehaviour>("UIActorSceneConfigBriskBehaviour");
    Register<UIActorStageMirrorPlane>("UIActorStageMirrorPlane");
    Register<UIActorSceneRuntimeBackgroundSetting>("UIActorSceneRuntimeBackgroundSetting");
    Register<MirrorReflection>("MirrorReflection");
    Register<UIActorStageRotationRoot>("UIActorStageRotationRoot");
    Register<UIActorStageRotationFowllow>("UIActorStageRotationFowllow");
    Register<UIStageActor>("UIStageActor");
    Register<UIActorUIStage>("UIActorUIStage");
    Register<OrthoUIActorCamera>("OrthoUIActorCamera");
    OfferToScripts(OfferStage);
    OfferToScripts(OfferDragging);
}

}  // namespace client
