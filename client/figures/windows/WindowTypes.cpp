#include "client/figures/windows/WindowTypes.h"

#include "client/figures/windows/BuffItemShowList.h"
#include "client/figures/windows/CSGUIEntityAttributeListener.h"
#include "client/figures/windows/RawImageRenderCreature.h"
#include "client/figures/windows/ScrollViewBuffList.h"
#include "client/gui/kit/ChildOperations.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// Lets scripts use character previews as children of a widget.
static void OfferChildOperations() {
    using View = RawImageRenderCreature;
    ChildOperations widget;
    widget.Add(
        "SetChildRawImageExModel", +[](View& view, int modelID, float size, float offsetX, float offsetY) {
            view.SetTarget(modelID, size, offsetX, offsetY, 0, 0);
        });
    widget.Add(
        "SetChildRawImageExModel",
        +[](View& view, int modelID, int weaponId, int wingId, float size, float offsetX, float offsetY, int layer) {
            view.SetTarget(modelID, weaponId, wingId, size, offsetX, offsetY, 0, 0, layer);
        });
    widget.Add(
        "SetChildRawImageExModel",
        +[](View& view, int modelID, int weaponId, int wingId, float size, const Vec3& position, const Vec3& rotation,
            int animationID, int layer, const Vec3& rootOffset) {
            view.SetTarget(modelID, weaponId, wingId, size, position, rotation, animationID, layer, rootOffset);
        });
    widget.Add("SetChildRawImageExModelInfo", (void(View::*)(int, float, float, float, float, int)) & View::SetTarget);
    widget.Add("SetChildRawImageExModelInfo",
               (void(View::*)(int, float, float, float, float, int, const Vec3&)) & View::SetTarget);
    widget.Add("SetChildRawImageExModelInfo",
               (void(View::*)(int, int, int, float, float, float, float, int, const Vec3&)) & View::SetTarget);
    widget.Add(
        "SetChildRawImageExInfo",
        +[](View& view, int64_t handle, float size, float offsetX, float offsetY, float rotation) {
            view.SetTarget(handle, size, offsetX, offsetY, rotation, -1);
        });
    widget.Add("SetChildRawImageExHandle",
               (void(View::*)(int64_t, float, const Vec3&, const Vec3&, int, int, const Vec3&)) & View::SetTarget);
    widget.Add("SetChildRawImageExBloomEnable", &View::SetBloomEffectEnable);
    widget.Add("SetChildRawImageExBloomParams", &View::SetBloomEffectParams);
    widget.Add("SetChildRawImageUseSkill", &View::UseSkill);
    widget.AddOptional("SelfDestoryAsset", &View::SelfDestoryAsset);
}

void RegisterWindowTypes() {
    Register<ActiverBuffMinList>("ActiverBuffMinList");
    Register<BuffItemShowList>("BuffItemShowList");
    Register<CSGUIEntityAttributeListener>("CSGUI.CSGUIEntityAttributeListener");
    Register<CSGUIPlayerAttributeListener>("CSGUI.CSGUIPlayerAttributeListener");
    Register<RawImageRenderCreature>("RawImageRenderCreature");
    Register<ScrollViewBuffItem>("ScrollViewBuffItem");
    Register<ScrollViewBuffList>("ScrollViewBuffList");
    OfferToScripts<ActiverBuffMinList>();
    OfferToScripts<BuffItemShowList>();
    OfferToScripts<CSGUIEntityAttributeListener>();
    OfferToScripts<ScrollViewBuffList>();
    OfferToScripts(OfferChildOperations);
}

}  // namespace client
