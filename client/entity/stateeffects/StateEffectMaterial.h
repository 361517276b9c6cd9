// Applies a MaterialConfig to the model. It is loaded from its bundle first, and removed when the effect ends.
#pragma once

#include "client/assets/loaders/AssetRefLoader.h"
#include "client/effects/material/MaterialConfig.h"
#include "client/effects/material/RendererProxy.h"
#include "client/entity/stateeffects/StateEffectBase.h"

namespace client {

class StateEffectMaterial : public StateEffectBase {
public:
    std::string materialConfigPath;
    int slotID() const override { return eMaterial; }
    bool isLook() const override { return true; }
    bool Init(const buffconfig& config, bool rebuildBody) override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    void OnMaterialConfigLoad(MaterialConfig* config);

    AssetRefLoaderGeneric<MaterialConfig> m_MaterialConfigLoader;
    std::vector<RendererProxyPtr> m_ModifiedMaterials;
};

}  // namespace client
