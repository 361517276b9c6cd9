// A map's grass. After the scene has loaded, the grass profile is passed to the `GrassSystemInstancingBuffer` on the
// same object.
#pragma once

#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "engine/content/TextAsset.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

class R4OGrassInstancingProfile : public Asset {
public:
    Strong<TextAsset> boundingSphereData;
    std::vector<VegetationSettings> vegetationLODSettings;
    std::vector<GrassTrunkData>& data();  // returns the clumps, which the first call reads from boundingSphereData
    BOOST_DESCRIBE_CLASS(R4OGrassInstancingProfile, (Asset), (boundingSphereData, vegetationLODSettings), (), ())

private:
    std::optional<std::vector<GrassTrunkData>> m_Data;
};

// Only used by the tools that prepare maps.
class R4OGenerateGrassInstancingSystemSettings : public Asset {
    BOOST_DESCRIBE_CLASS(R4OGenerateGrassInstancingSystemSettings, (Asset), (), (), ())
};

class R4OGenerateGrassInstancingSystem : public Component,
                                         public IT4MSceneLoadedListener,
                                         public IT4MSceneExportListener {
public:
    std::vector<Ref<SceneObject>> m_GrassRoots;  // the hand-placed plants, which the packer removes from the exported
                                                 // scene
    Strong<R4OGrassInstancingProfile> profile;
    bool m_ShowGrass = true, m_On = true;
    // Settings for the packer, which groups the plants into clumps. It only uses `MaxVisibleSphereSize`: all plants in
    // a square of ground with sides of this length, in metres, form a clump.
    bool mergeBoundingSphereData = true, gpuInstancer = false;
    float minBoundingSphereSize = 10, minMergeBoundingSphereDistance = 2.5f, minMergeBoundingSphereSize = 5,
          MaxVisibleSphereSize = 10;
    int MeshMaterialCount = 8;

    int loadOrder() const override { return 100; }
    bool isOn() const override { return m_On; }
    void OnAfterSceneLoaded(bool isRuntimeScene) override;
    void SetCullingGroupCamera(Camera* camera) override;
    void SetShowGrass(bool show);
    void OnAfterSceneExport() override { m_GrassRoots.clear(); }

    BOOST_DESCRIBE_CLASS(R4OGenerateGrassInstancingSystem, (Component),
                         (m_GrassRoots, profile, m_ShowGrass, m_On, mergeBoundingSphereData, gpuInstancer,
                          minBoundingSphereSize, minMergeBoundingSphereDistance, minMergeBoundingSphereSize,
                          MaxVisibleSphereSize, MeshMaterialCount, SetShowGrass),
                         (), ())
};

}  // namespace client
