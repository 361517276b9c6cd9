// A component beside a graphic that changes its finished mesh. All are asked in component order, also while they are
// off: each decides for itself. The graphic is drawn anew when one comes, goes or is switched.
//
//     class Mirrored : public MeshEffect {
//         void ModifyMesh(VertexHelper& mesh) override { ... }
//     };
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/VertexHelper.h"

namespace engine {

class MeshEffect : public Component {
public:
    virtual void ModifyMesh(VertexHelper& mesh) = 0;

    void OnEnable() override { Redraw(); }
    void OnDisable() override { Redraw(); }

    BOOST_DESCRIBE_CLASS(MeshEffect, (Component), (), (), ())

protected:
    void Redraw();  // after a change of its own, too
};

}  // namespace engine
