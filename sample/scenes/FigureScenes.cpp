// Skinned meshes, and the effects that make them fade, dissolve or leave ghosts behind.
#include "sample/scenes/Figure.h"

namespace sample {
// Registers three scenes whose callbacks set up camera, light and ground and then place figures
// from Figure::Make. The first animates one figure on its bones and gives a second one a grid
// material. The second leaves the poses alone and varies one shader value per figure over time.
// The third bakes the skinned body into a plain mesh and draws that mesh as instances.
void AddFigureScenes() {
    SampleScenes::Add("figure", "A walking figure: a skinned mesh on its bones, and one that comes through a grid", [] {
        Eye({0.6f, 1.5f, -4.2f}, {0, 0.95f, 0}, 40);
        Sun();
        Ground();
        Figure hero = Figure::Make({-0.6f, 0, 0});
        hero.object->transform().SetEulerAngles({0, 150, 0});
        hero.KeepWalking();
        Strong<Material> grid = Paint("Custom/Character/CH_Body");
        grid->EnableKeyword("_ALPHA_GRID");
        grid->SetFloat("_gridAlpha", 0.5f);
        Figure guest = Figure::Make({0.7f, 0, 0.4f}, grid);
        guest.object->transform().SetEulerAngles({0, 200, 0});
    });

    SampleScenes::Add("dissolve", "Figures that burn away, reappear and fade", [] {
        Eye({0, 1.4f, -5}, {0, 0.9f, 0}, 40);
        Sun();
        Ground();
        const std::array<std::pair<const char*, const char*>, 3> ways{
            {{"Custom/Character/CH_Dissolve", "_DissolvePercent"},
             {"Custom/Character/CH_Reappear", "_DissolvePercent"},
             {"Custom/Character/CH_Fade", "_Alpha"}}};
        for (size_t i = 0; i < ways.size(); ++i) {
            Strong<Material> material = Paint(ways[i].first);
            material->SetTexture("_NoiseTex", &Noise());
            if (i == 1) material->SetColor("_EdgeColor", {0.4f, 0.8f, 1, 1});
            Figure figure = Figure::Make({float(i) * 1.5f - 1.5f, 0, 0}, material);
            figure.object->transform().SetEulerAngles({0, 180, 0});
            // The callback outlives this loop: it shares the material, and the property name
            // points to a string literal, not into `ways`.
            EachFrame(*figure.object, [material, value = ways[i].second](float time) {
                // Runs from 0 at time 0 to 1 at about 3.14 and back to 0 at 6.28, so the value
                // stays within 0 to 1.
                material->SetFloat(value, 0.5f - 0.5f * std::cos(time));
            });
        }
    });

    SampleScenes::Add("ghosts", "Afterimages of a fast fighter: baked poses, drawn in one call", [] {
        Eye({0, 1.8f, -6}, {0.3f, 0.9f, 0}, 40);
        Sun({50, -35, 0}, 0.5f);
        Ground({0.25f, 0.27f, 0.33f, 1});
        Figure hero = Figure::Make({1.8f, 0, 0});
        hero.object->transform().SetEulerAngles({0, 90, 0});
        Strong<Material> ghost = Paint("Custom/Effects/GhostMotion");
        Strong<Mesh> pose = MakeAsset<Mesh>();
        EachFrame(*hero.object, [=](float time) {
            // The argument is fixed, so the pose doesn't follow the scene's time. It has to be set
            // before Bake copies it into the mesh.
            hero.Walk(0.3f);
            hero.body->Bake(*pose);
            std::vector<Matrix4> places;
            std::vector<Vec4> tints, tails;
            for (int i = 1; i <= 6; ++i) {
                // Ghosts trail behind the hero at x 1.8: the first stands at 1.25 with alpha 0.68,
                // the sixth at -1.5 with alpha 0.08.
                places.push_back(
                    Matrix4::TRS({1.8f - float(i) * 0.55f, 0, 0}, hero.object->transform().rotation(), Vec3::one));
                tints.push_back({0.3f, 0.6f, 1, 0.8f - float(i) * 0.12f});
                tails.push_back({-1, 0, 0, 2});
            }
            static PropertyBlock block;
            // One entry per ghost, in the order of `places`.
            block.SetVectors("_TintColor", tints);
            block.SetVectors("_TailVector", tails);
            Render::DrawMeshInstanced(*pose, 0, *ghost, places, &block);
        });
    });
}

}  // namespace sample
