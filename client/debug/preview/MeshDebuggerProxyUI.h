// Keeps a copy of the mesh that an element of the interface draws.
#pragma once

#include "client/Common.h"
#include "engine/render/Mesh.h"
#include "engine/ui/MeshEffect.h"

namespace client {

class MeshDebuggerProxyUI : public MeshEffect {
public:
    Strong<Mesh> mesh;               // "Name (Snapshot)"
    std::function<void()> callback;  // after each copy

    void OnEnable() override;
    void OnDestroy() override;
    void ModifyMesh(VertexHelper& drawn) override;

    BOOST_DESCRIBE_CLASS(MeshDebuggerProxyUI, (MeshEffect), (), (), ())
};

}  // namespace client
