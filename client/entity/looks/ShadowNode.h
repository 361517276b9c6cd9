// A blob shadow for an object without a shadow of its own, created from the templates of `EntityStaticPrefabs`:
//
//     ShadowNode* shadow = EntityStaticPrefabs::Instance()->CreateShadowNode(0);
//     if (shadow) shadow->SetupRoot(fox.transform());
//     ...
//     shadow->Despawn();                                 // fades out if the template says so
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/render/Renderer.h"

namespace client {

class ShadowNode : public Component {
public:
    enum class UpdateType { None = 0, HeightMap = 1, Normal = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(UpdateType, None, HeightMap, Normal)

    Vec3 offset{0, 0.1f, 0};
    UpdateType updateType = UpdateType::None;  // how it adapts to the ground each frame
    float m_fadeDuration = 2;                  // seconds
    bool m_shadowFading = false;
    Strong<Texture> PlayerShadow, DefaultShadow;

    void SetupRoot(Transform& root);
    void Despawn();
    void SetPlayerShadow();  // uses a fainter texture
    void DetectGround();
    void DetectGroundNormal();

    void Awake() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(ShadowNode, (Component),
                         (offset, updateType, m_fadeDuration, m_shadowFading, PlayerShadow, DefaultShadow), (), ())

private:
    enum Fade { NoFade = -1, FadeIn = 0, FadeOut = 1 };
    void Begin(Fade fade);
    bool AdvanceFade();  // returns false when the fade has ended
    void Free();

    Ref<Renderer> m_renderer;
    Strong<Material> m_oldMat, m_newMat;  // the template's material, and a copy used while fading
    Fade m_fadeType = NoFade;
    float m_fadeT = 0;
    Vec3 m_detectedPlace, m_groundNormal;  // last place checked, and its normal (zero: no ground found)
    int m_detectedFrame = -1000;
};

}  // namespace client
