// Full-screen effects: radial blur, chromatic aberration and colour flash. The effect's animation changes the values; a
// single pass on the map's camera draws all of them, and is disabled while no effect needs it.
#pragma once

#include "client/Common.h"
#include "engine/render/image/ImageEffect.h"
#include "engine/render/rig/Impulse.h"
#include "engine/render/rig/RigStages.h"

namespace client {

class PostEffectAnimator;

// The pass that draws all full-screen effects; a component of the map's camera.
class PostEffectAnimatorCameraScript : public ImageEffect {
public:
    Strong<Material> m_TargetMaterial;
    int m_TargetPassIndex = 0;

    void Retain();  // keeps the pass enabled for this frame
    // Adds an effect to those that are drawn in this frame.
    void Show(const PostEffectAnimator& effect);
    void Leave(const PostEffectAnimator& effect);
    void Awake() override;
    void Update() override;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(PostEffectAnimatorCameraScript, (ImageEffect), (m_TargetMaterial, m_TargetPassIndex), (), ())

private:
    void WriteAll();
    std::vector<Ref<const PostEffectAnimator>> shown_;  // effects to draw in this frame
    int m_RenderImageRefCount = 0;
};

// Holds the values of one full-screen effect. The effect's animation changes these fields.
class PostEffectAnimator : public Component {
public:
    float Factor = 0;  // scales the whole effect; 0 switches it off
    bool Chromatic_Enabled = false;
    float Chromatic_Factor = 0, Chromatic_Offset = 0.02f, Chromatic_VignetteFactor = 0.5f;
    bool FlashColor_Enabled = false;
    float Flash_Factor = 0, Flash_Edge_Factor = 0, Flash_Edge_Soft = 0;
    Color Flash_Color1 = Color::black, Flash_Color2 = Color::white;
    bool RadialBlur_Enabled = false, RadialBlur_EnableVignette = true;
    float RadialBlur_Strength = 0.1f, RadialBlur_Sharpness = 40, RadialBlur_Darkness = 35;
    Vec2 RadialBlur_Center{0.5f, 0.5f};
    int RadialBlur_Samples = 4;

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    // Writes the effect's values into the material. Returns the number of active kinds (blur, aberration, flash).
    // `share`: this effect's Factor divided by the material's factor, which all effects share.
    int WriteTo(Material& material, float share) const;
    BOOST_DESCRIBE_CLASS(PostEffectAnimator, (Component),
                         (Factor, Chromatic_Enabled, Chromatic_Factor, Chromatic_Offset, Chromatic_VignetteFactor,
                          FlashColor_Enabled, Flash_Factor, Flash_Edge_Factor, Flash_Edge_Soft, Flash_Color1,
                          Flash_Color2, RadialBlur_Enabled, RadialBlur_EnableVignette, RadialBlur_Strength,
                          RadialBlur_Sharpness, RadialBlur_Darkness, RadialBlur_Center, RadialBlur_Samples),
                         (), ())

private:
    bool IsFarAway() const;
    bool RadialBlur(Material& material, float share) const;
    bool Chromatic(Material& material, float share) const;
    bool FlashColor(Material& material, float share) const;
    Ref<PostEffectAnimatorCameraScript> targetScript;
};

// Lets the effect's animation zoom and shake the map's camera.
class CameraAnimator : public Component {
public:
    float distanceOffset = 0;
    // Called by animation events.
    void GenerateImpulse1F(float f);
    void GenerateImpulseDown1F(float f);
    void GenerateImpulseTest(float impulseForce) { GenerateImpulse1F(impulseForce); }
    // despite its name, doesn't shake the camera downwards
    void GenerateImpulseDown1FTest(float impulseForce) { GenerateImpulse1F(impulseForce); }
    void OnEnable() override;
    void OnDisable() override { zoom_.End(); }
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(CameraAnimator, (Component),
                         (distanceOffset, GenerateImpulse1F, GenerateImpulseDown1F, GenerateImpulseTest,
                          GenerateImpulseDown1FTest),
                         (), ())

private:
    Ref<FramingFollower> m_FramingTransposer;
    Claim<float> zoom_;
};

// Marks a scene in which effects are previewed outside the game.
class PostEffectAnimatorEditorNode : public Component {
public:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(PostEffectAnimatorEditorNode, (Component), (), (), ())
};

}  // namespace client
