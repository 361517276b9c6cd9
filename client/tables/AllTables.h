// A list of all row types that have a table, for code that handles every table, such as the packer.
#pragma once

#include "client/tables/ActionTables.h"
#include "client/tables/ActorTables.h"
#include "client/tables/AttachmentTables.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/CommonTables.h"
#include "client/tables/EntityTables.h"
#include "client/tables/ModelTables.h"
#include "client/tables/SceneTables.h"
#include "client/tables/SkillTables.h"

namespace client {

using AllTables = boost::mp11::mp_list<
    actorinitconfig, aiconfig, alarmconfig, areaattributeconfig, attachmentcommonconfig, attachmentConfig,
    attachmentfaceconfig, attachmenthairconfig, attachmenthatconfig, attachmenttableconfig, attachmentweaponconfig,
    attachmentwingconfig, buff_effect_extra_prop, buff_effect_lua_should_care, buffconfig, camera_config,
    charactermodelconfig, common_behavior_config, commonconfig, dropexteriorid_outfit_config, dropobject_outfit_config,
    dropobject_outfit_lookup, effectactiveconfig, effectconfig, entity_attr_desc, entity_hud_option,
    entityscriptoptions, haloconfig, hud_flowtypeconfig, innershow_config, itemlookup, lang, monstersoundconfig,
    monstertype, mountappearanceconf, mountconfig, mountoffsetconfig, movieconfig, multimountconfig, pet_common_config,
    pet_property_base_conf, petaiconfig, playeraiconfig, rolebackgroundshowconfig, runeconfig, sceneareaconfig,
    sceneconfig, scenecullrule, scenejumpaction, scenesoundindexconfig, shaderconfig, skill_behavior_config,
    skill_common_config, skillaction, skillconfig, skilllookup, soundconfig, teleportconfig, textreplaceconfig,
    throneconfig, uishaderreplayconfig, wingshowconfig, zhibaomodelconfig>;

}  // namespace client
