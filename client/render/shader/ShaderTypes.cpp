/*
 * Registers the types of this folder under the names given as text, and offers the scene shader
 * detail level as an option. The option works through a pair of functions: one is called to set
 * the level, the other reads the current one from ShaderHelper.
 */
#include "client/render/shader/ShaderTypes.h"

#include "client/frame/config/AppDataModel_Option.h"
#include "client/render/image/VintageEffect.h"
#include "client/render/shader/ColorfulFXResources.h"
#include "client/render/shader/RenderOrder.h"
#include "client/render/shader/ShaderGlobals.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/render/shader/ShaderPreloadManager.h"
#include "client/render/shader/ShaderUpdater.h"
#include "client/render/shader/UberVFXShaderLOD.h"
#include "engine/core/Leads.h"

namespace client {

void RegisterShaderTypes() {
    Register<ColorfulFXResources>("ColorfulFXResources");
    Register<EnableShaderKeyword>("EnableShaderKeyword");
    Register<GlobalTextureSequenceAnimation>("GlobalTextureSequenceAnimation");
    Register<RenderOrder>("RenderOrder");
    Register<ShaderGlobalTexture>("ShaderGlobalTexture");
    Register<ShaderGlobalVector>("CustomShaders.ShaderGlobalVector");
    // The name is the key under which a package's content is written, prefix included, as in the
    // example in ShaderLoader.h; changing it here alone would break existing content.
    Register<ShaderLoader>("CustomShaders.ShaderLoader");
    Leads<ShaderLoader::ShaderQuality>("shader keyword", {"enableKeyword", "disableKeyword"});
    Register<ShaderPreloadManager>("ShaderPreloadManager");
    Register<ShaderUpdater>("CustomShaders.ShaderUpdater");
    Register<ShaderVariantCollection>("CustomShaders.ShaderVariantCollection");
    Register<SyncShaderPosition>("SyncShaderPosition");
    Register<UberVFXShaderLOD>("UberVFX.UberVFXShaderLOD");
    Register<VintageEffect>("VintageEffect");
    AppDataModel_Option::Offer<int>("option.QualityOption.sceneShaderDetialLevel",
                                    {.setOptionCallback = ShaderHelper::SetSceneShaderDetialLevel},
                                    [] { return ShaderHelper::globalShaderMinimumQuality; });
}

}  // namespace client
