#include "client/entity/stateeffects/StateEffectMaterial.h"

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/entity/creature/Creature.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

bool StateEffectMaterial::Init(const buffconfig& config, bool) {
    materialConfigPath = MaterialConfigLoader::GetMaterialConfigPath(config.material);
    return true;
}

void StateEffectMaterial::OnStart(Creature&) {
    m_MaterialConfigLoader.LoadAsset(materialConfigPath, "",
                                     [this](MaterialConfig* config) { OnMaterialConfigLoad(config); },
                                     {eABLoadPriority::eBelowNormal, true});
}

void StateEffectMaterial::OnMaterialConfigLoad(MaterialConfig* config) {
    Actor* actor = isRunning() ? creature().actor() : nullptr;
    if (!config || !config->GetMaterial() || !actor) return;
    actor->FilterAttachment(config->affectRenderBody, [&](AttachmentSlot& slot) {
        slot.GetRendererProxy([&](RendererProxy& proxy) {
            proxy.BeginMaterialConfig(*config);
            m_ModifiedMaterials.push_back(proxy.weakPtr());
        });
    });
}

void StateEffectMaterial::OnStop(bool) {
    for (const RendererProxyPtr& each : std::exchange(m_ModifiedMaterials, {}))
        if (std::shared_ptr<RendererProxy> proxy = each.lock()) proxy->EndMaterialConfig();
    m_MaterialConfigLoader.Clear();
}

}  // namespace client
