// Moves the vertices of flat meshes onto the ground, so that warnings don't disappear inside a slope.
//
//     OnTheGround ground;
//     ground.Lay(*area, 0.1f);        // every frame; does nothing for meshes that haven't moved
//     ground.GiveBack();              // restores the meshes before the object returns to its pool
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class OnTheGround {
public:
    // Fits all meshes of `flat` and its children to the ground. `above`: height of the object's position above the
    // ground, in metres.
    void Lay(const SceneObject& flat, float above);
    void GiveBack();

private:
    struct Laid {
        Ref<MeshRenderer> renderer;
        Strong<Mesh> flat, mesh;
        std::optional<Matrix4> place = {};  // transform of the renderer when `mesh` was last adapted
    };
    void Take(const SceneObject& flat);

    std::vector<Laid> laid_;
};

}  // namespace client
