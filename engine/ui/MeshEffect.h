// A component next to a graphic that modifies the graphic's finished mesh. All effects are called in the order of the
// components, even disabled ones: ModifyMesh has to check whether its effect is enabled. The graphic is rebuilt when an
// effect is enabled or disabled.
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
    void Redraw();  // rebuilds the graphic; to be called after a change of the effect's own settings
};

}  // namespace engine
