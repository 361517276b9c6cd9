#include "client/tables/TableLeads.h"

#include "client/tables/AllTables.h"
#include "engine/core/Leads.h"

namespace client {

void RegisterTableLeads() {
    // ---- skills
    Leads<skillconfig>("skill action", {"mActionId", "eActionId"});
    Leads<skillconfig>("skill behaviour", {"behaviorid", "show_behaviorid"});
    Leads<skillconfig>("skill", {"spellSkill"});
    Leads<skillconfig>("sound", {"soundId"});
    Leads<skillaction>("skill behaviour", {"flowBehavior", "targetBehavior"});
    // Only the first value is an id; the others tell how far the dead are thrown, or how the effect is turned.
    Leads<skillaction>("skill behaviour", {"deadBehavior"}, Lead::First);
    Leads<skillaction>("effect", {"effid"}, Lead::First);
    // These columns contain either one effect, or a placement followed by effects.
    Leads<skillaction>("effect", {"hiteff", "effid_arrive"}, Lead::BehindFirst);
    Leads<skillaction>("flight", {"ballistics"});
    Leads<skilllookup>("effect", {"mainEffectIDS", "secondEffectIDS"});
    Leads<skilllookup>("sound", {"soundIDS"});
    Leads<skill_behavior_config>("action graph", {"behavior"});
    Leads<common_behavior_config>("action graph", {"behavior"});

    Leads<buffconfig>("effect", {"headeff", "footeff", "starteff", "groundeff", "haloeff", "runeeff", "anyeff_id",
                                 "constantEffect", "finisheff", "effectId"});
    Leads<buffconfig>("behaviour", {"finishBehavior", "behavior"});
    Leads<buffconfig>("material for whole models", {"material"});
    Leads<buffconfig>("shaderconfig row", {"shader"});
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
    Leads<attachmentConfig>("bundle", {"AssetbundleName", "SkinAB", "Material", "AnimatorCtrl"});
    Leads<attachmentConfig>("material in a MaterialConfigLoader", {"ShaderConfigName"});
    Leads<attachmentConfig>("idle effect group", {"IdleEffectGroup"});
    Leads<attachmentConfig>("effect", {"Effects"});
    Leads<attachmentConfig>("attachment point", {"HPName"});

    // `deadBehavior` contains a sound, too, in spite of its name
    Leads<monstersoundconfig>("sound", {"bornSound", "deadBehavior"});
    Leads<scenesoundindexconfig>("sound", {"default_sound_id"});
    Leads<scenesoundindexconfig>("sound", {"model_sound_map"}, Lead::BehindFirst);  // each entry is [body model, sound]

    Leads<effectconfig>("bundle", {"assetbundleName"});
    Leads<alarmconfig>("bundle", {"assetbundleName"});
    Leads<soundconfig>("bundle", {"bundleName"});
    Leads<uishaderreplayconfig>("shader", {"defaultKey", "replayKey"});

    Leads<dropobject_outfit_config>("effect", {"effectID", "quality_effect", "trace_effect", "hit_effect"});
    Leads<dropobject_outfit_lookup>("drop appearance", {"outfitIds"});

    // ---- maps and teleports
    Leads<sceneconfig>("scene_data.ab of the map", {"scenedataname"});
    Leads<sceneconfig>("map quality asset", {"sceneQualitySetting"});
    Leads<scenejumpaction>("effect", {"startEffect", "endEffect"});
    Leads<teleportconfig>("map", {"fromSceneid", "toSceneid"});
    Leads<teleportconfig>("behaviour", {"behaviorid", "changebehaviorid"});
}

bool IsNeeded(const std::type_info& row, std::string_view column) {
    static const std::pair<const std::type_info&, std::string_view> needed[] = {
        {typeid(effectconfig), "assetbundleName"},
        {typeid(alarmconfig), "assetbundleName"},
        {typeid(soundconfig), "bundleName"},
        {typeid(sceneconfig), "scenedataname"},
        {typeid(teleportconfig), "toSceneid"}};
    return std::ranges::any_of(needed, [&](auto& each) { return each.first == row && each.second == column; });
}

}  // namespace client
