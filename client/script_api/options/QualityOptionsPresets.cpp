// The three levels of graphics quality offered in the options, and what each of them draws.
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/script_api/options/QualityOptions.h"

namespace client {

void QualityOptions::InitGraphicsQuality(int graphicsQuality) {
    struct Preset {
        bool playerShadow, entityShadow;
        ProjectorShadowType shadowType;
        int sceneDetail;
        bool radialBlur;
    };
    constexpr Preset presets[]{{true, true, ProjectorShadowType::eSoft, 2, true},
                               {true, false, ProjectorShadowType::eMid, 1, true},
                               {false, false, ProjectorShadowType::eNone, 0, false}};
    if (graphicsQuality < 0 || graphicsQuality > 2) return;
    const Preset& preset = presets[graphicsQuality];
    OptionInterface::m_EnablePlayerShadow = preset.playerShadow;
    OptionInterface::m_EnableEntityShadow = preset.entityShadow;
    OptionInterface::CameraEffects_SupportRadialBlur = preset.radialBlur;
    if (ShadowMgr* shadows = ShadowMgr::Instance()) shadows->SetShadowType(preset.shadowType);
    ShaderHelper::SetSceneShaderDetialLevel(preset.sceneDetail);
}

void QualityOptions::SetGraphicsQuality(int graphicsQuality) {
    InitGraphicsQuality(graphicsQuality);
    ShadowMgr* shadows = ShadowMgr::Instance();
    if (!shadows) return;
    if (Creature* player = EntityManager::MainPlayer()) shadows->SetFollowTarget(player->creaturePtr());
    shadows->NotifyShadowCaster();  // the new level may have the same type of shadow, but for other creatures
}

}  // namespace client
