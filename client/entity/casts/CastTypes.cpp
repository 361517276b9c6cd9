#include "client/entity/casts/CastTypes.h"

#include "client/entity/casts/DynamicActions.h"
#include "client/entity/casts/SkillControlActionRunner.h"
#include "client/entity/casts/SkillDebug.h"
#include "client/entity/casts/skillJsonConfig.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/skills/SkillUsage.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// Lets scripts, which receive a SkillUsage when they set up a skill, read and change these members.
static void BindSkillUsage() {
    script::ClassBinding usage{TypeOf<SkillUsage>()};
    script::AddMember<SkillUsage>(usage, "group", &SkillUsage::group);
    script::AddMember<SkillUsage>(usage, "LastUseTime", &SkillUsage::LastUseTime);
    usage.Finish("SkillUsage");
}

void RegisterCastTypes() {
    RegisterDynamicActions();
    SkillModel::ProvideTables();
    Register<SkillDebug>("SkillDebug");
    Register<SkillEditorPlayerProxy>("SkillEditor.SkillEditorPlayerProxy");
    Register<SkillDefine>("SkillDefine");
    Register<skillJsonConfig>("skillJsonConfig");
    OfferToScripts<SkillDefine>();
    Register<SkillUsage>("SkillUsage");
    OfferToScripts(BindSkillUsage);
    Register<SkillControlActionRunnerBriskBehaviour>("ActionSystem.SkillControlActionRunnerBriskBehaviour");
}

}  // namespace client
