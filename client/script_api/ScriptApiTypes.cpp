/*
 * Makes the client's C++ classes known to the script engine under the names that scripts use. It
 * first hands some option variables to the option model, then registers classes by name, then
 * offers classes or binding functions to scripts. Registering and offering are separate steps, and
 * a class may have only one of them here. The options that scripts see as one class are joined
 * from several C++ classes.
 */
#include "client/script_api/ScriptApiTypes.h"

#include "client/entity/stateeffects/MaterialModifiers.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/OptionInterface.h"
#include "client/script_api/ActionEvalInterface.h"
#include "client/script_api/ApplicationInterface.h"
#include "client/script_api/Facade.h"
#include "client/script_api/GameInterface.h"
#include "client/script_api/MessageInterface.h"
#include "client/script_api/ResourceHelper.h"
#include "client/script_api/SceneInterface.h"
#include "client/script_api/SkillInterface.h"
#include "client/script_api/custom/LuaCustomExport.h"
#include "client/script_api/entity/EntityInterface.h"
#include "client/script_api/game/EffectInterface.h"
#include "client/script_api/game/GameNotices.h"
#include "client/script_api/options/HUDOptions.h"
#include "client/script_api/options/PerformanceInterface.h"
#include "client/script_api/options/QualityOptions.h"
#include "client/script_api/ui/CSUISkillSlot.h"
#include "client/script_api/ui/UIHelper.h"
#include "client/script_api/ui/UITemperatureSettingWindow.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// Adds options to OptionInterface whose values are stored in other classes.
static void AddBorrowedOptions(script::ClassBinding& binding) {
    // Binds the address of the variable in FlashBase, so a script that sets the option changes the
    // value there and no copy has to be kept in step.
    script::AddMember<OptionInterface>(binding, "StateEffectFlashColor_FlashValue", &FlashBase::s_FlashValue);
    script::AddMember<OptionInterface>(binding, "StateEffectFlashColor_Duration", &FlashBase::s_Duration);
}

// Ties option keys to the variables that hold their values. A key needn't end in the variable's
// name: "option.QualityOption.supportRadialBlur" belongs to CameraEffects_SupportRadialBlur, so
// renaming a variable must leave its key alone.
static void OfferSwitches() {
    const std::string quality = "option.QualityOption.";
    AppDataModel_Option::Offer(quality + "enablePlayerShadow", OptionInterface::m_EnablePlayerShadow);
    AppDataModel_Option::Offer(quality + "enableEntityShadow", OptionInterface::m_EnableEntityShadow);
    // This variable has a second writer: SceneLoadRequest sets it from the scene's
    // supportShadowMap at every map change.
    AppDataModel_Option::Offer(quality + "supportProjectShadow", OptionInterface::m_SupportProjectShadow);
    AppDataModel_Option::Offer(quality + "supportRadialBlur", OptionInterface::CameraEffects_SupportRadialBlur);
    // Has its full key written out, because it doesn't share the prefix of the others.
    AppDataModel_Option::Offer("option.OptionInterface.forceStreamingMipmapsActive",
                               OptionInterface::forceStreamingMipmapsActive);
}

void RegisterScriptApiTypes() {
    OfferSwitches();
    Register<ActionEvalInterface>("Lua.ActionEvalInterface");
    Register<ApplicationInterface>("Lua.ApplicationInterface");
    Register<MemoryInterface>("Lua.MemoryInterface");
    Register<MessageInterface>("Lua.MessageInterface");
    // The defaults are tied to members by name in a string, which the compiler can't check:
    // renaming such a member means changing it here too.
    Register<ResourceHelper>("Lua.ResourceHelper")
        .Defaults("UpdateManager_InitPackInfo", nullptr)
        .Defaults("UpdateManager_KeepRelease", std::vector<std::string>());
    Register<SceneInterface>("Lua.SceneInterface");
    Register<SkillInterface>("Lua.SkillInterface");
    Register<EffectInterface>("Lua.EffectInterface");
    Register<GameInterface>("Lua.GameInterface");
    // The script name is independent of the C++ name. Scripts know HUDOptions as
    // "Lua.HUDInterface", so the string must stay even if the class is renamed.
    Register<HUDOptions>("Lua.HUDInterface");
    Register<PerformanceInterface>("PerformanceInterface").Ignored("mCachedAssetGroupDynamicOverride");
    Register<CSUISkillSlot>("CSGUI.CSUISkillSlot");
    Register<UIHelper>("Lua.UIHelper");
    Register<UITemperatureSettingWindow>("Lua.UITemperatureSettingWindow");
    // EntityInterface brings its own function for this and therefore has no line in the list
    // above.
    EntityInterface::OfferToScripts();
    OfferToScripts(GameInterface::Bind);
    // Presents OptionInterface and QualityOptions to scripts together, and passes the function
    // that adds the two flash options.
    OfferToScripts([] { BindFacade<OptionInterface, QualityOptions>(AddBorrowedOptions); });
    OfferToScripts(LuaCustomExport::Bind);
    OfferToScripts(UIHelper::Bind);
    OfferToScripts<CSUISkillSlot>();
    OfferToScripts<EffectInterface>();
    // EffectInterface is offered twice: by type in the line before, and here through a function
    // for its widget operations.
    OfferToScripts(EffectInterface::OfferWidgetOperations);
    OfferToScripts<HUDOptions>();
    OfferToScripts<ActionEvalInterface>();
    OfferToScripts<ApplicationInterface>();
    OfferToScripts<MemoryInterface>();
    OfferToScripts<MessageInterface>();
    OfferToScripts<ResourceHelper>();
    OfferToScripts<SkillInterface>();
    OfferToScripts<SceneInterface>();
}

}  // namespace client
