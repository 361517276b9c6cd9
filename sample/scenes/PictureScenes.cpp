// Render textures and post-processing.
#include "engine/render/image/PostProcess.h"
#include "sample/scenes/Figure.h"

namespace sample {

// Turns a camera's picture gray.
class GrayPicture : public Component, public ImagePass {
public:
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override {
        // Created on the first image that arrives and then kept, so later images reuse the same
        // material.
        if (!material_) material_ = Paint("ImageEffect/Bloom");
        constexpr int grayPass = 6;
        Render::Blit(source, target, material_.get(), grayPass);
    }
    BOOST_DESCRIBE_CLASS(GrayPicture, (Component), (), (), ())

private:
    Strong<Material> material_;
};

void AddPictureScenes() {
    SampleScenes::Add("screen", "A screen that shows what another camera sees", [] {
        Eye({0, 1.7f, -5}, {0, 1.3f, 0});
        Sun();
        Ground();
        Figure hero = Figure::Make({1.6f, 0, -1});
        hero.object->transform().SetEulerAngles({0, 230, 0});
        hero.KeepWalking();
        // The texture's 384 x 288 has the same 4:3 shape as the 2 x 1.5 quad that shows it below,
        // so the picture isn't stretched. Change both together.
        Strong<RenderTexture> view = MakeAsset<RenderTexture>(384, 288, 24);
        Camera& second = SceneObject::Create("Second eye").AddComponent<Camera>();
        second.transform().SetPosition({0.9f, 1.5f, -3});
        // This point lies on the vertical line through the hero's position, one unit up, so the
        // second camera keeps the walking figure in view.
        second.transform().LookAt({1.6f, 1, -1});
        second.fieldOfView = 50;
        second.SetTargetTexture(view.get());
        // The box is the screen's frame. It is centred at z 0.08 and 0.1 thick, so its front face
        // lies at 0.03, just behind the quad at z 0. Being 2.2 x 1.7, it leaves a border of 0.1 on
        // each side.
        Put(Mesh::cube(), Paint("Scene/Lit", {0.25f, 0.2f, 0.18f, 1}), {-0.9f, 1.35f, 0.08f}, {2.2f, 1.7f, 0.1f});
        Put(Mesh::quad(), Paint("Texture", Color::white, view.get()), {-0.9f, 1.35f, 0}, {2, 1.5f, 1});
    });

    SampleScenes::Add("gray", "An image pass: the finished picture without its colours", [] {
        Register<GrayPicture>("sample.GrayPicture");
        Camera& eye = Eye({0, 1.6f, -4.5f}, {0, 0.9f, 0}, 40);
        Sun();
        Ground();
        Figure::Make({-0.6f, 0, 0}).object->transform().SetEulerAngles({0, 160, 0});
        Put(Mesh::sphere(), Paint("Scene/Lit", {1, 0.1f, 0.1f, 1}), {0.8f, 0.6f, 0}, Vec3::one * 1.2f);
        eye.sceneObject().AddComponent<GrayPicture>();
    });

    SampleScenes::Add(
        "focus", "A profile for the picture: sharp in the middle distance, lights that glow, dark edges", [] {
            Camera& eye = Eye({0, 1.5f, -5}, {0, 1, 0}, 40);
            Sun();
            Ground();
            // Each step goes one unit to the right and 2.5 units deeper: i = 0 stands at z -2.5, i
            // = 1 at 0 and i = 6 at 12.5, so the row runs through the whole range of sharpness.
            for (int i = 0; i < 7; ++i) {
                Figure::Make({-2.4f + float(i), 0, -2.5f + float(i) * 2.5f})
                    .object->transform()
                    .SetEulerAngles({0, 180, 0});
                Put(Mesh::sphere(), Paint("Color", {1, 0.95f, 0.8f, 1}), {-2 + float(i), 2.2f, -2.5f + float(i) * 2.5f},
                    Vec3::one * 0.18f);
            }
            Strong<PostProcessProfile> profile = MakeAsset<PostProcessProfile>();
            // The camera is at z -5, so a focus distance of 5 falls near z 0, where the figure
            // with i = 1 stands. The others get more blurred the further they are from it.
            profile->depthOfField = {.enabled = {true}, .focusDistance = {5}, .aperture = {1.4f}, .focalLength = {85}};
            profile->bloom = {.enabled = {true}, .intensity = {1.5f}, .threshold = {0.9f}};
            profile->vignette = {.enabled = {true}, .intensity = {0.35f}};
            eye.sceneObject().AddComponent<PostProcessLayer>().globalProfile = profile;
        });
}

}  // namespace sample
