// Data that is shared by all shaders once the shader package has loaded: the ids of frequently used properties, and the
// keywords of the current detail level.
//
//     ShaderHelper::SetSceneShaderDetialLevel(2);       // detail level of the scenery
//     ShaderHelper::EnableHighEffectModel(true);        // highest level, while a model is shown in close-up
#pragma once

#include "client/render/shader/ShaderLoader.h"
#include "engine/core/Claimed.h"

namespace client {

class ShaderHelper {
public:
    // Ids of frequently used shader properties; 0 until the package has loaded.
    static inline int propID_MainTex, propID_Flash, propID_ZTest, propID_Alpha, propID_DissolvePercent,
        propID_Intensity, propID_MaskClip, propID_NoiseTex, propID_EdgeColor, propID_EdgeWidth, propID_TintColor,
        propID_RimWidth, propID_RimColor, propID_RimPower, propID_Color, propID_MIDValue, propID_RotPara,
        propID_gridAlpha, propID_Gary, propID_Frames, propID_FramesLayer2, propID_TailVector, propID_GradientTexture;
    static int PropertyToID(const std::string& name) { return PropertyId(name); }

    static constexpr const char* _AlaphGridKeyword = "_ALPHA_GRID";  // set by materials, never globally
    static constexpr const char* KeywordSceneView = "_CH_STD_VIEWLIGHT_VIEW";

    static inline bool IsHighEffect = false;
    static inline int globalShaderMaximumQuality = 0;
    static inline int globalShaderMinimumQuality = 1;  // the level that applies while no model is shown in close-up
    static inline int currentQualityKeywordIndex = 0;

    static void Initialize(ShaderLoader& loader);
    static void Forget() { m_Loader = nullptr; }
    // Sets the detail level of the scenery. Before the package has loaded, the level is stored and applied later.
    static void SetSceneShaderDetialLevel(int level);
    static bool EnableHighEffectModel(bool highEffect);
    // Uses the highest detail level until the claim ends.
    static void EnableHighEffectModel(Claim<bool>& claim) { claim.Set(looksClosely_, true); }
    // Switches to the shader keywords of a detail level. An index out of range selects the nearest existing level.
    static void SetQuality(int index);

    // Returns the package's material with this name, or null if the package hasn't loaded.
    static Material* GetMaterial(const std::string& name) { return m_Loader ? m_Loader->GetMaterial(name) : nullptr; }
    static Shader* FindTransparentShader(const std::string& name) {
        return m_Loader ? m_Loader->FindTransparentShader(name) : nullptr;
    }
    // The noise texture for the effect with which models appear and dissolve.
    static Texture* Texture2D_Reapper_Noise() { return m_Loader ? m_Loader->Texture2D_Reapper_Noise.get() : nullptr; }
    static bool GetLocalTexture(const std::string& name, Texture*& texture, int& hash) {
        return m_Loader && m_Loader->GetLocalTexture(name, texture, hash);
    }
    static bool GetEnabledKeywordOfCurrentQuality(const std::string& keyword);
    static bool GetDisabledKeywordOfCurrentQuality(const std::string& keyword);

private:
    static const ShaderLoader::ShaderQuality* CurrentQuality();
    static void ApplyQuality();
    static inline Strong<ShaderLoader> m_Loader;
    static inline Claimed<bool> looksClosely_{false, [](bool) { ApplyQuality(); }};
};

}  // namespace client
