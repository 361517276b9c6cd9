/*
 * Declares which columns of the client's tables refer to something else, such as a row of another
 * table, a bundle or a sound. Each call names the row type, the kind of target and the columns
 * that lead to it; further arguments tell which values of a list are references and mark some
 * leads as needed. A table with several kinds of target therefore has several calls. Columns are
 * given as strings, which have to match the names in the row types.
 */
#include "client/tables/TableLeads.h"

#include "client/tables/AllTables.h"
#include "engine/core/Leads.h"

namespace client {

void RegisterTableLeads() {
    // ---- skills
    Leads<skillconfig>("skill action", {"mActionId", "eActionId"});
    // A `show_behaviorid` of 0 is no reference of its own: previews then use `behaviorid`.
    Leads<skillconfig>("skill behaviour", {"behaviorid", "show_behaviorid"});
    // Leads back into the same table: each further charging stage turns the cast into another
    // skill.
    Leads<skillconfig>("skill", {"spellSkill"});
    Leads<skillconfig>("sound", {"soundId"});
    Leads<skillaction>("skill behaviour", {"flowBehavior", "targetBehavior"});
    // Only the first value is an id; the others tell how far the dead are thrown, or how the effect is turned.
    Leads<skillaction>("skill behaviour", {"deadBehavior"}, Lead::First);
    Leads<skillaction>("effect", {"effid"}, Lead::First);
    // These columns contain either one effect, or a placement followed by effects.
    Leads<skillaction>("effect", {"hiteff", "effid_arrive"}, Lead::BehindFirst);
    // These are names in ballistics.ab, not ids. Each of them counts, since one is drawn at random
    // for a flight.
    Leads<skillaction>("flight", {"ballistics"});
    Leads<skilllookup>("effect", {"mainEffectIDS", "secondEffectIDS"});
    Leads<skilllookup>("sound", {"soundIDS"});
    // Second step of a chain: `skillconfig.behaviorid` leads to a row here, and that row to its
    // action graph.
    Leads<skill_behavior_config>("action graph", {"behavior"});
    Leads<common_behavior_config>("action graph", {"behavior"});

    Leads<buffconfig>("effect", {"headeff", "footeff", "starteff", "groundeff", "haloeff", "runeeff", "anyeff_id",
                                 "constantEffect", "finisheff", "effectId"});
    Leads<buffconfig>("behaviour", {"finishBehavior", "behavior"});
    Leads<buffconfig>("material for whole models", {"material"});
    Leads<buffconfig>("model", {"transform"}, Lead::First);
    Leads<buffconfig>("animation", {"replaceanim"});
    Leads<buffconfig>("material group", {"changeMat"});
    Leads<buffconfig>("flight", {"effect_ballistics"});
    Leads<buffconfig>("attachment point", {"constantEffectHP"});
    // These three tables reach their looks through a buff, whose own effects and materials are
    // declared above.
    Leads<haloconfig>("buff", {"appearance"});
    Leads<runeconfig>("buff", {"appearance"});
    Leads<throneconfig>("buff", {"appearance"});

    // ---- body models and attachments
    Leads<actorinitconfig>("model", {"model"});
    Leads<mountconfig>("model", {"modelID"});
    Leads<multimountconfig>("attachment point", {"SeatPoints"});
    Leads<commonconfig>("default attachment point", {"HP_TAG_OVERHEAD", "HP_TAG_FOOT", "HP_BODY_CAMERA"});
    Leads<charactermodelconfig>("bundle",
                                {"AssetbundleName", "SkinAB", "Material", "AnimatorCtrl", "FaceAssetbundleName"});
    Leads<charactermodelconfig>("material in a MaterialConfigLoader", {"ShaderConfigName"});
    Leads<charactermodelconfig>("idle effect group", {"IdleEffectGroup"});
    Leads<charactermodelconfig>("effect", {"Effects"});
    // The same columns as for `charactermodelconfig`, except that there is no face bundle and that
    // `HPName` is added.
    Leads<attachmentConfig>("bundle", {"AssetbundleName", "SkinAB", "Material", "AnimatorCtrl"});
    Leads<attachmentConfig>("material in a MaterialConfigLoader", {"ShaderConfigName"});
    Leads<attachmentConfig>("idle effect group", {"IdleEffectGroup"});
    Leads<attachmentConfig>("effect", {"Effects"});
    Leads<attachmentConfig>("attachment point", {"HPName"});

    // `deadBehavior` contains a sound, too, in spite of its name
    Leads<monstersoundconfig>("sound", {"bornSound", "deadBehavior"});
    Leads<scenesoundindexconfig>("sound", {"default_sound_id"});
    // The selection applies to each inner entry, not to the outer list: [[12, 340], [15, 341]]
    // leads to the sounds 340 and 341.
    Leads<scenesoundindexconfig>("sound", {"model_sound_map"}, Lead::BehindFirst);  // each entry is [body model, sound]

    // `Lead::All` is spelled out here only to reach the argument behind it.
    Leads<effectconfig>("bundle", {"assetbundleName"}, Lead::All, Lead::Needed);
    Leads<alarmconfig>("bundle", {"assetbundleName"}, Lead::All, Lead::Needed);
    Leads<soundconfig>("bundle", {"bundleName"}, Lead::All, Lead::Needed);
    Leads<uishaderreplayconfig>("shader", {"defaultKey", "replayKey"});

    Leads<dropobject_outfit_config>("effect", {"effectID", "quality_effect", "trace_effect", "hit_effect"});
    Leads<dropobject_outfit_lookup>("drop appearance", {"outfitIds"});

    // ---- maps and teleports
    Leads<sceneconfig>("scene_data.ab of the map", {"scenedataname"}, Lead::All, Lead::Needed);
    Leads<sceneconfig>("map quality asset", {"sceneQualitySetting"});
    Leads<sceneconfig>("sceneareaconfig row", {"area"});
    Leads<scenejumpaction>("effect", {"startEffect", "endEffect"});
    Leads<teleportconfig>("map", {"fromSceneid"});
    // Separate from `fromSceneid`, because `Lead::Needed` holds for all columns of a call and only
    // the destination is marked with it.
    Leads<teleportconfig>("map", {"toSceneid"}, Lead::All, Lead::Needed);
    Leads<teleportconfig>("behaviour", {"behaviorid", "changebehaviorid"});
}

}  // namespace client
