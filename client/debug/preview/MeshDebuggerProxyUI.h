// Keeps a copy of the mesh that a UI element draws.
#pragma once

#include "client/Common.h"
#include "engine/render/Mesh.h"
#include "engine/ui/MeshEffect.h"

namespace client {

class MeshDebuggerProxyUI : public MeshEffect {
public:
    Strong<Mesh> mesh;               // the copy; its name is that of the element with " (Snapshot)" added
    std::function<void()> callback;  // called whenever the mesh has been copied

    void OnEnable() override;
    void OnDestroy() override;
    void ModifyMesh(VertexHelper& drawn) override;

    BOOST_DESCRIBE_CLASS(MeshDebuggerProxyUI, (MeshEffect), (), (), ())
};

}  // namespace client
