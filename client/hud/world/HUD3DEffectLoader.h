// A part of an overhead display in the scene that shows an effect by its id, or a flat picture by its name.
//
//     loader.PlayEffect("icon_taskstate_1", quality, 0);
//     loader.PlayEffect(1203, quality, layer);
#pragma once

#include "client/hud/world/HUD3DComponent2DTitle.h"

namespace client {

class HUD3DComponent;

class HUD3DEffectLoader : public HUD3DElementInfo, public IHUD3DDistanceAlpha {
public:
    // returned by PlayEffect instead of an effect's handle: for a flat picture, and on failure
    static constexpr int Title2DHandle = -255, PlayEffectErrorHandle = -1;

    float offset = 0.15f;  // gap below a playing effect
    // The effect that plays when the part is activated. Quality levels run from 0 (lowest) to 3 (best); -1: the best one.
    int preLoadEffectID = 0, preLoadEffectLayer = 0, preLoadEffectLOD = -1;
    Ref<HUD3DComponent2DTitle> m_HUD3DComponent2DTitlePrefab;
    std::string m_2DTitlePrefix = "icon_title_";  // prefix of the pictures that replace effects: "icon_title_1203"
    bool m_HUD3DComponent2DTitleSupport = true;

    int PlayEffect(int effectID, int effectLOD, int effectLayer);
    int PlayEffect(const std::string& effectID, int effectLOD, int effectLayer);
    void StopEffect();
    void OnDespawn() override { StopEffect(); }
    void SetDisanceAplha(float distanceAlpha) override;

    void Start() override;
    void OnEnable() override;

    BOOST_DESCRIBE_CLASS(HUD3DEffectLoader, (HUD3DElementInfo),
                         (offset, preLoadEffectID, preLoadEffectLayer, preLoadEffectLOD, m_HUD3DComponent2DTitlePrefab,
                          m_2DTitlePrefix, m_HUD3DComponent2DTitleSupport),
                         (), ())

private:
    void Spawn2DTitle(const std::string& titleName);
    // Order, offset and size of this part in the layout. While it shows an effect or a picture, that content defines
    // them.
    using Place = std::tuple<int, Vec3, Vec3>;
    static Place PlaceOf(const HUD3DElementRuntimeInfo& info) { return {info.m_SortOrder, info.m_Offest, info.m_Size}; }
    void TakeOver(const Place& place);
    void ShowEffect();
    void PlayPreloaded();

    int m_LoadedEffectID = 0, m_EffectHandle = 0;
    std::optional<Place> own_;  // order, offset and size from the template
    float alpha_ = 1;
    bool hasStarted_ = false;
    Ref<HUD3DComponent2DTitle> m_HUD3DComponent2DTitle;
};

}  // namespace client
