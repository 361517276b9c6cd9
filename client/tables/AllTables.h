// Every row type that has a table of its own, for those who pack or check them all.
#pragma once

#include "client/tables/ActionTables.h"
#include "client/tables/ActorTables.h"
#include "client/tables/AttachmentTables.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SceneTables.h"

namespace client {

using AllTables = boost::mp11::mp_list<
    actorinitconfig, aiconfig, alarmconfig, areaattributeconfig, attachmentcommonconfig, attachmentConfig,
    attachmentfaceconfig, attachmenthairconfig, attachmenthatconfig, attachmenttableconfig, attachmentweaponconfig,
    attachmentwingconfig, buff_effect_extra_prop, buff_effect_lua_should_care, charactermodelconfig,
    common_behavior_config, commonconfig, dropexteriorid_outfit_config, dropobject_outfit_config,
    dropobject_outfit_lookup, effectactiveconfig, entity_attr_desc, haloconfig, hud_flowtypeconfig, innershow_config,
    lang, monstersoundconfig, mountconfig, mountoffsetconfig, movieconfig, multimountconfig, pet_property_base_conf,
    petaiconfig, playeraiconfig, rolebackgroundshowconfig, runeconfig, sceneareaconfig, sceneconfig, scenecullrule,
    scenejumpaction, scenesoundindexconfig, skill_behavior_config, skill_common_config, soundconfig, textreplaceconfig,
    throneconfig, uishaderreplayconfig, wingshowconfig, zhibaomodelconfig>;

}  // namespace client
