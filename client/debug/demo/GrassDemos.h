// Demos of grass rendering: the number of plants that a device can draw, and a camera moved by sliders. The game
// doesn't use them.
#pragma once

#include "client/render/grass/GrassTrunkData.h"
#include "engine/content/Template.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class GrassTrunk : public Component {
public:
    float width = 0, depth = 0, m_RadiusScale = 0;
    bool drawGizmo = false;
    GrassTrunkData grassTrunkData;
    BOOST_DESCRIBE_CLASS(GrassTrunk, (Component), (width, depth, m_RadiusScale, drawGizmo), (), ())
};

class GrassSystemInstancingBufferDemo : public Component {
public:
    Strong<Template> grassTrunkPrefab, meshRendererPrefab;
    int width = 100, depth = 100;
    bool useMeshRenderer = false;
    BOOST_DESCRIBE_CLASS(GrassSystemInstancingBufferDemo, (Component),
                         (grassTrunkPrefab, meshRendererPrefab, width, depth, useMeshRenderer), (), ())
};

class GrassManager : public ImmediateDrawer {
public:
    int instanceCount = 100000;
    Strong<Mesh> instanceMesh;
    Strong<Material> instanceMaterial;
    int subMeshIndex = 0;
    bool editorMode = true;
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(GrassManager, (ImmediateDrawer),
                         (instanceCount, instanceMesh, instanceMaterial, subMeshIndex, editorMode), (), ())
};

class MoveCamera : public ImmediateDrawer {
public:
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(MoveCamera, (ImmediateDrawer), (), (), ())
};

MARKER(GrassGrid)
MARKER(R4OGrassGPUInstancerPrefabManager)

}  // namespace client
