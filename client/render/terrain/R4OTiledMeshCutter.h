// A large mesh that has been cut into tiles, which replace it after the map has loaded; and spheres for visibility
// tests.
#pragma once

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class R4OTiledMeshCutter : public Component, public IT4MSceneLoadedListener {
public:
    struct LightmapData {
        int index = -1;
        Vec4 scaleOffset{1, 1, 0, 0};
        BOOST_DESCRIBE_CLASS(LightmapData, (), (index, scaleOffset), (), ())
    };
    int size = 100;                // size of a tile in metres
    Ref<MeshRenderer> meshFilter;  // the original mesh
    std::vector<Ref<MeshRenderer>> m_TiledMeshRenderers;
    std::vector<LightmapData> m_TiledMeshRenderersLightMapData;  // one for each tile
    bool runTimeBatching = false, m_On = true;
    // Only used by the tool that cuts the mesh: the tiles' meshes, and which settings they inherit.
    std::vector<Strong<Mesh>> meshes;
    bool copyLightmapSettings = false, copyShadowSettings = false, copyFlagsSettings = false;

    int loadOrder() const override { return 1000; }
    bool isOn() const override { return m_On; }
    void OnAfterSceneLoaded(bool isRuntimeScene) override;

    BOOST_DESCRIBE_CLASS(R4OTiledMeshCutter, (Component),
                         (size, meshFilter, m_TiledMeshRenderers, m_TiledMeshRenderersLightMapData, runTimeBatching,
                          m_On, meshes, copyLightmapSettings, copyShadowSettings, copyFlagsSettings),
                         (), ())
};

class IT4MVisibleSphere {
public:
    virtual float sphereRadius() const = 0;
    virtual Vec3 sphereCenter() const = 0;
    // whether the camera's cull distances by layer apply to the sphere
    virtual bool isSupportCameraLayerCull() const = 0;
    virtual bool isVisibleSphereDataOnly() const = 0;  // whether the sphere never moves
    virtual int cameraLayerCullDistanceIndex() const = 0;
    virtual void SetCameraLayerCullDistanceIndex(int index) = 0;

protected:
    ~IT4MVisibleSphere() = default;
};

class R4OVisibleSphere : public Component, public IT4MVisibleSphere {
public:
    Vec3 offset;
    float radius = 2, radiusExtendScale = 0.2f;
    int LODLevel = 0, m_CameraLayerCullDistanceIndex = -1;
    bool m_IsVisibleSphereDataOnly = true, m_IsSupportCameraLayerCull = true;

    Vec3 boundCenter;
    bool visible = false;
    float sphereRadius() const override { return radius; }
    Vec3 sphereCenter() const override { return boundCenter; }
    bool isSupportCameraLayerCull() const override { return m_IsSupportCameraLayerCull; }
    bool isVisibleSphereDataOnly() const override { return m_IsVisibleSphereDataOnly; }
    int cameraLayerCullDistanceIndex() const override { return m_CameraLayerCullDistanceIndex; }
    void SetCameraLayerCullDistanceIndex(int index) override { m_CameraLayerCullDistanceIndex = index; }
    void Awake() override;

    BOOST_DESCRIBE_CLASS(R4OVisibleSphere, (Component),
                         (offset, radius, radiusExtendScale, LODLevel, m_CameraLayerCullDistanceIndex,
                          m_IsVisibleSphereDataOnly, m_IsSupportCameraLayerCull),
                         (), ())
};

}  // namespace client
