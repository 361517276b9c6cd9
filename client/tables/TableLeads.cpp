#include "client/tables/TableLeads.h"

#include "client/tables/AllTables.h"
#include "engine/core/Leads.h"

namespace client {

void RegisterTableLeads() {
    // ---- skills
    Leads<skillconfig>("part of a skill", {"mActionId", "eActionId"});
    Leads<skillconfig>("behaviour of a skill", {"behaviorid", "show_behaviorid"});
    Leads<skillconfig>("skill", {"spellSkill"});
    Leads<skillconfig>("sound", {"soundId"});
    Leads<skillaction>("behaviour of a skill", {"flowBehavior", "targetBehavior"});
    // Only the first value is an id; the others tell how far the dead are thrown, or how the effect is turned.
    Leads<skillaction>("behaviour of a skill", {"deadBehavior"}, Lead::First);
    Leads<skillaction>("effect", {"effid"}, Lead::First);
    // Either one effect, or a placement followed by effects.
    Leads<skillaction>("effect", {"hiteff", "effid_arrive"}, Lead::BehindFirst);
    Leads<skillaction>("flight", {"ballistics"});
    Leads<skilllookup>("effect", {"mainEffectIDS", "secondEffectIDS"});
    Leads<skilllookup>("sound", {"soundIDS"});
    Leads<skill_behavior_config>("action graph", {"behavior"});
    Leads<common_behavior_config>("action graph", {"behavior"});

    Leads<buffconfig>("effect", {"headeff", "footeff", "starteff", "groundeff", "haloeff", "runeeff", "anyeff_id",
                                 "constantEffect", "finisheff", "effectId"});
    Leads<buffconfig>("behaviour", {"finishBehavior", "behavior"});
    Leads<buffconfig>("material of whole bodies", {"material"});
    Leads<buffconfig>("row of shaderconfig", {"shader"});
    Leads<haloconfig>("buff", {"appearance"});
    Leads<runeconfig>("buff", {"appearance"});
    Leads<throneconfig>("buff", {"appearance"});

    // ---- body models and attachments
    Leads<actorinitconfig>("body", {"model"});
    Leads<mountconfig>("body", {"modelID"});
    Leads<multimountconfig>("place on a body", {"SeatPoints"});
    Leads<commonconfig>("usual place on a body", {"HP_TAG_OVERHEAD", "HP_TAG_FOOT", "HP_BODY_CAMERA"});
    Leads<charactermodelconfig>("bundle",
                                {"AssetbundleName", "SkinAB", "Material", "AnimatorCtrl", "FaceAssetbundleName"});
    Leads<charactermodelconfig>("material in a MaterialConfigLoader", {"ShaderConfigName"});
    Leads<charactermodelconfig>("group of idle effects", {"IdleEffectGroup"});
    Leads<charactermodelconfig>("effect", {"Effects"});
    Leads<attachmentConfig>("bundle", {"AssetbundleName", "SkinAB", "Material", "AnimatorCtrl"});
    Leads<attachmentConfig>("material in a MaterialConfigLoader", {"ShaderConfigName"});
    Leads<attachmentConfig>("group of idle effects", {"IdleEffectGroup"});
    Leads<attachmentConfig>("effect", {"Effects"});
    Leads<attachmentConfig>("place on a body", {"HPName"});

    Leads<monstersoundconfig>("sound", {"bornSound", "deadBehavior"});  // a sound, too, in spite of its name
    Leads<scenesoundindexconfig>("sound", {"default_sound_id"});
    Leads<scenesoundindexconfig>("sound", {"model_sound_map"}, Lead::BehindFirst);  // [body model, sound]

    Leads<effectconfig>("bundle", {"assetbundleName"});
    Leads<alarmconfig>("bundle", {"assetbundleName"});
    Leads<soundconfig>("bundle", {"bundleName"});
    Leads<uishaderreplayconfig>("shader", {"defaultKey", "replayKey"});

    Leads<dropobject_outfit_config>("effect", {"effectID", "quality_effect", "trace_effect", "hit_effect"});
    Leads<dropobject_outfit_lookup>("look of a drop", {"outfitIds"});

    // ---- maps and teleports
    Leads<sceneconfig>("scene_data.ab of the map", {"scenedataname"});
    Leads<sceneconfig>("quality tier of a map", {"sceneQualitySetting"});
    Leads<scenejumpaction>("effect", {"startEffect", "endEffect"});
    Leads<teleportconfig>("map", {"fromSceneid", "toSceneid"});
    Leads<teleportconfig>("behaviour", {"behaviorid", "changebehaviorid"});
}

}  // namespace client
