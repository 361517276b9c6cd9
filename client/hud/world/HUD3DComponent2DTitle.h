// A flat picture in an overhead display, such as a title or a task state. All pictures come from one list and are named
// after their materials; most of them lie in a common texture.
#pragma once

#include "client/hud/world/HUD3DBillboard.h"
#include "client/hud/world/HUD3DElementInfo.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Sprite.h"

namespace client {

struct HUD3DComponent2DTitleCache {
    Strong<Material> material;
    Strong<Texture> mainTexture;
    Strong<Sprite> sprite;
    Rect rect = {};        // in pixels
    std::vector<Vec2> uv;  // upper left, upper right, lower left, lower right corner
};
// Texture, rectangle and texture coordinates default to those of the sprite.
BOOST_DESCRIBE_STRUCT(HUD3DComponent2DTitleCache, (), (material, mainTexture, sprite, rect, uv))

class HUD3DComponent2DTitleAsset : public Asset {
public:
    std::vector<HUD3DComponent2DTitleCache> m_TitleData;
    BOOST_DESCRIBE_CLASS(HUD3DComponent2DTitleAsset, (Asset), (m_TitleData), (), ())
};

class HUD3DComponent2DTitle : public HUD3DElementRuntimeInfo, public IHUD3DDistanceAlpha {
public:
    Strong<Material> m_DefaultMaterial;  // for pictures in the common texture
    Ref<MeshRenderer> m_MeshRenderer;
    float m_PixelPerMeter = 100;
    bool m_UseH = false;  // the gap to the element below is the picture's own height
    float m_Offset = 0;   // if m_UseH is false: the gap to the element below
    std::string m_SortLayerName = "HUD3D_2";
    int m_SortLayerOrder = 0;

    static void InitStaticFields(Strong<HUD3DComponent2DTitleAsset> globalAsset);
    static bool Has(const std::string& name) { return titles_.contains(name); }

    void SetTitle(const std::string& name);  // shows the picture with this name; an unknown name leaves the old one
    void SetVisible(bool flag) { sceneObject().SetActive(flag); }
    void SetDisanceAplha(float alpha) override;

    BOOST_DESCRIBE_CLASS(HUD3DComponent2DTitle, (HUD3DElementRuntimeInfo),
                         (m_DefaultMaterial, m_MeshRenderer, m_PixelPerMeter, m_UseH, m_Offset, m_SortLayerName,
                          m_SortLayerOrder),
                         (), ())

private:
    void Prepare();
    void Paint();

    static inline Strong<HUD3DComponent2DTitleAsset> globalHUD3DComponent2DTitleAsset;
    static inline std::unordered_map<std::string, const HUD3DComponent2DTitleCache*> titles_;
    Strong<Mesh> m_RuntimeQuadMesh;
    const HUD3DComponent2DTitleCache* shown_ = nullptr;
    bool m_IsCommon = false;  // whether the picture lies in the common texture
    float m_LastAlpha = 1;
};

}  // namespace client
