// Movement that isn't in any animation clip: hair that swings, and a head that follows a moving target.
#include "client/actor/bones/DynamicBone.h"
#include "engine/animation/LookAnimator.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

void Bead(Transform& on, const Color& color, float size) {
    // The sphere is made at the origin and then attached with its local values, so it sits exactly
    // on the link.
    Transform& bead = Put(Mesh::sphere(), Paint("Scene/Lit", color), {}, Vec3::one * size).transform();
    bead.SetParent(&on, Placement::Local);
}

// Beads of hair below the back of the head, with a ribbon at the end.
Transform& Braid(Transform& head) {
    constexpr int count = 9;
    Transform& root = SceneObject::Create("Braid", &head).transform();
    root.SetLocalPosition({0, 0.12f, -0.2f});
    Transform* last = &root;
    for (int i = 0; i < count; ++i) {
        // Each link hangs on the one before, so turning one link carries all those below it. Nine
        // steps of 0.075 make a braid of 0.675.
        last = &SceneObject::Create("Braid", last).transform();
        last->SetLocalPosition({0, -0.075f, 0});
        // Beads shrink from 0.135 to 0.087, which is still more than the distance of 0.075 between
        // links, so they overlap and leave no gaps.
        Bead(*last, Figure::hair, 0.135f - 0.006f * float(i));
    }
    // The ribbon shares the last link with a bead of 0.087 and is larger, so it covers that bead.
    Bead(*last, {0.85f, 0.3f, 0.28f, 1}, 0.11f);
    return root;
}

void Swing(const Figure& figure) {
    // The collider rides on the chest bone and so follows the body; it is handed to the braid
    // below to keep the hair out of the back.
    auto& back = figure.bone(Figure::Chest).sceneObject().AddComponent<client::DynamicBoneCollider>();
    back.m_Center = {0, 0.15f, 0};
    back.m_Radius = 0.2f;
    back.m_Height = 0.75f;
    Transform& braid = Braid(figure.bone(Figure::Head));
    figure.object->AddComponent<client::DynamicBone>([&](client::DynamicBone& made) {
        made.m_Root = &braid;
        made.m_Damping = 0.06f;
        made.m_Elasticity = 0.01f;
        made.m_Stiffness = 0.05f;
        made.m_Force = {0, -0.002f, 0};
        made.m_Radius = 0.06f;
        made.m_Colliders = {&back};
        // Comes last, when the root and the settings are in place.
        made.SetupParticles();
    });
}

}  // namespace

void AddBraidScene() {
    SampleScenes::Add("braid", "A braid that swings, and a head that follows a firefly", [] {
        Eye({2.4f, 1.9f, -3.4f}, {0, 1.05f, 0}, 34);
        Sun();
        Ground();
        Figure dancer = Figure::Make({});
        Swing(dancer);
        EachFrame(*dancer.object, [dancer](float time) {
            dancer.Walk(time);
            // Turns between -10 and 130 degrees; these quick turns are what makes the braid swing.
            dancer.object->transform().SetEulerAngles({0, 60 + 70 * std::sin(time * 1.7f), 0});
        });

        Transform& firefly =
            Put(Mesh::sphere(), Paint("Scene/Lit", {1, 0.9f, 0.35f, 1}), {}, Vec3::one * 0.08f).transform();
        EachFrame(firefly.sceneObject(), [&firefly](float time) {
            firefly.SetPosition({1.1f + 0.5f * std::sin(time), 1.5f + 0.3f * std::sin(time * 2.3f), -0.9f});
        });
        auto& look = dancer.object->AddComponent<LookAnimator>();
        look.leadBone = &dancer.bone(Figure::Head);
        look.SetTarget(&firefly);
    });
}

}  // namespace sample
