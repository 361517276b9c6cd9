// Lays what is flat on the ground, which may rise and fall below it: warnings would vanish in a slope.
//
//     OnTheGround ground;
//     ground.Lay(*area, 0.1f);        // every frame: it works only on what has moved or grown
//     ground.GiveBack();              // before others get the same objects
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class OnTheGround {
public:
    // All meshes below it; `above` is how high over the ground its own place lies.
    void Lay(const SceneObject& flat, float above);
    void GiveBack();

private:
    struct Laid {
        Ref<MeshRenderer> renderer;
        Strong<Mesh> flat, mesh;
        std::optional<Matrix4> place = {};  // where it was laid last
    };
    void Take(const SceneObject& flat);

    std::vector<Laid> laid_;
};

}  // namespace client
