// Components with information for the tools that prepare maps. The game only loads them and has no use for their
// values.
#pragma once

#include "client/common/components/RefBrisk.h"
#include "client/frame/base/Singleton.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace client {

MARKER(R4OObjSC)
MARKER(R4OPartSC)
MARKER(R4OPlantObjSC)
MARKER(R4OCategoryConfig)
MARKER(R4OCategoryRoot)
MARKER(R4OPrefabGroupNode)
MARKER(R4ORendererSortingLayer)
MARKER(R4ORevertMaterials)
MARKER(R4OClearRendererProbAndMotionVector)
MARKER(R4OEditorNavMeshDistanceObjectManager)
MARKER(R4OEditorBriskBehaviour)
MARKER(R4OMapCameraDistanceLayerDebug)

class R4OBillBObjSC : public Component {
public:
    Ref<Renderer> Render;
    Ref<Transform> Transf;
    BOOST_DESCRIBE_CLASS(R4OBillBObjSC, (Component), (Render, Transf), (), ())
};
class R4OBuildTimeStaticBatchingBehavior : public Component {
public:
    Ref<Transform> targetRoot;
    int maxVertexCount = 1200, maxMaterialRefCount = 8;
    BOOST_DESCRIBE_CLASS(R4OBuildTimeStaticBatchingBehavior, (Component),
                         (targetRoot, maxVertexCount, maxMaterialRefCount), (), ())
};
class R4OEditorNavMeshDistanceObject : public R4OEditorBriskBehaviour {
public:
    std::string prefabID;
    float distanceToNavMeshEdge = 2, heightToNavMeshEdge = 2;
    Vec3 navMeshClosestPoint;
    int distanceIndex = 0;
    float distanceXZ = 0, distanceY = 0;
    BOOST_DESCRIBE_CLASS(R4OEditorNavMeshDistanceObject, (R4OEditorBriskBehaviour),
                         (prefabID, distanceToNavMeshEdge, heightToNavMeshEdge, navMeshClosestPoint, distanceIndex,
                          distanceXZ, distanceY),
                         (), ())
};
class R4OFixNegtiveScaleScenePrefabTool : public Component {
public:
    int m_IgnoreLayerMask = 0;
    BOOST_DESCRIBE_CLASS(R4OFixNegtiveScaleScenePrefabTool, (Component), (m_IgnoreLayerMask), (), ())
};
class R4OInstancingBehavior : public Component {
public:
    int materialUseCount = 4;
    BOOST_DESCRIBE_CLASS(R4OInstancingBehavior, (Component), (materialUseCount), (), ())
};
class R4ONavMeshHeightFitter : public Component {
public:
    float YOffset = 0.5f;
    std::string m_OriginalMeshPath;
    Strong<Mesh> m_NewMesh;
    BOOST_DESCRIBE_CLASS(R4ONavMeshHeightFitter, (Component), (YOffset, m_OriginalMeshPath, m_NewMesh), (), ())
};
class R4OStaticOcclusionCullingFlag : public Component {
public:
    bool occluderStatic = false, occludeeStatic = false;
    BOOST_DESCRIBE_CLASS(R4OStaticOcclusionCullingFlag, (Component), (occluderStatic, occludeeStatic), (), ())
};
class R4OMapCameraDistanceLayerDebugRenderObject : public Component {
public:
    Ref<Camera> renderingCamera;
    bool m_IsRendering = false;
    Bounds m_Bounds;
    BOOST_DESCRIBE_CLASS(R4OMapCameraDistanceLayerDebugRenderObject, (Component),
                         (renderingCamera, m_IsRendering, m_Bounds), (), ())
};
class R4OLightProbeGroupPlacer : public Component {
public:
    static constexpr const char* BaseTag = "@AutoGenerateLightProbe";
    float m_OutterRadius = 1, m_InnerRadius = 0.5f, m_BoundRadiusPercent = 0.5f, m_ExpandSize = 1;
    bool m_RayCasting = false, m_ForceVertex = false;
    Bounds worldBound;
    float m_MaxLightProbeCount = 8, m_LowestY = 0;
    BOOST_DESCRIBE_CLASS(R4OLightProbeGroupPlacer, (Component),
                         (m_OutterRadius, m_InnerRadius, m_BoundRadiusPercent, m_ExpandSize, m_RayCasting,
                          m_ForceVertex, worldBound, m_MaxLightProbeCount, m_LowestY),
                         (), ())
};
class SpriteAtlasReferenceConfig : public SharedSingletonBehaviour<SpriteAtlasReferenceConfig> {
    BOOST_DESCRIBE_CLASS(SpriteAtlasReferenceConfig, (Component), (), (), ())
};
class PlayerInputSetting : public SharedSingletonBehaviour<PlayerInputSetting> {
    BOOST_DESCRIBE_CLASS(PlayerInputSetting, (Component), (), (), ())
};

}  // namespace client
