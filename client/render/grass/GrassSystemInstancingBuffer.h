// Draws a map's grass in a few instanced draw calls. The map's camera repeats them until the visible clumps or their
// levels of detail change.
//
//     grass.vegetationLODSettings = profile->vegetationLODSettings;
//     grass.SetGrassTrunkData(profile->data(), profile);
//
// The distance of each level of detail and the number of plants that it leaves out depend on both the map and the
// quality tier.
#pragma once

#include "client/render/grass/GrassTrunkData.h"
#include "client/render/grass/IGrassSystem.h"
#include "client/render/grass/InstancingCommandBuffer.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

struct VegetationLODSettings {
    Strong<Mesh> instanceMesh;
    Strong<Material> instanceMaterial;
};
BOOST_DESCRIBE_STRUCT(VegetationLODSettings, (), (instanceMesh, instanceMaterial))
// One kind of plant; its levels of detail, nearest first.
struct VegetationSettings {
    std::vector<VegetationLODSettings> lodSettings;
};
BOOST_DESCRIBE_STRUCT(VegetationSettings, (), (lodSettings))

class GrassSystemInstancingBuffer : public ImmediateDrawer, public IGrassSystem {
public:
    std::vector<VegetationSettings> vegetationLODSettings;
    int maxLOD = 3;  // number of levels of detail; clumps beyond the last one aren't drawn
    float lodDistance1 = 30, lodDistance2 = 60, lodDistance3 = 90;
    // by level of detail: every n-th plant is left out; 0: all are drawn
    int lodSparse1 = 0, lodSparse2 = 10, lodSparse3 = 5;
    bool showGUI = false;  // shows developers the number of plants and draw calls on the screen
    bool renderWithCommandBufferToTargetCamera = true;
    bool renderWithInstancingAPI = true;
    bool cullWithJobSystem = false;
    bool useMeshRenderer = false;  // true: this component draws nothing, because the plants have mesh renderers
    // Only used by the tools that prepare a map.
    bool editorMode = false, drawGizmos = false, debugMode = false, enableUpdate = false, sortTrunkZOrder = false,
         m_UseGrid = false;
    int m_GridSize = 0, m_GridZCount = 0;

    // Sets the clumps to draw. `data` must stay valid until the next call or until this component is destroyed. Pass
    // the asset that owns it as `ofAsset` to keep it alive.
    void SetGrassTrunkData(std::vector<GrassTrunkData>& data, Strong<Asset> ofAsset = nullptr);
    void SetCullingCamera(Camera* camera);
    void SetCullingGroupSystemEditor(bool withJob);
    void UpdateLodDistance();  // applies changes of the distances and the lodSparse values
    void UpdateLodSparse() { UpdateLodDistance(); }
    const std::vector<int>& lodSparse() const { return m_RuntimeLODSparse; }
    const std::vector<float>& runtimeDistances() const { return m_RuntimeDistances; }
    int instanceCount() const;
    int drawCount() const;

    void SetDirty() override { m_IsDirty = true; }
    void ClearBuffer() override;
    void AddBuffer(const GrassTrunkData& data) override;
    void Render() override;
    bool drawsEachFrame() const override { return !renderWithCommandBufferToTargetCamera; }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnGUI() override;

    BOOST_DESCRIBE_CLASS(GrassSystemInstancingBuffer, (ImmediateDrawer),
                         (vegetationLODSettings, maxLOD, lodDistance1, lodDistance2, lodDistance3, lodSparse1,
                          lodSparse2, lodSparse3, showGUI, renderWithCommandBufferToTargetCamera,
                          renderWithInstancingAPI, cullWithJobSystem, useMeshRenderer, editorMode, drawGizmos,
                          debugMode, enableUpdate, sortTrunkZOrder, m_UseGrid, m_GridSize, m_GridZCount,
                          UpdateLodDistance, UpdateLodSparse),
                         (), ())

private:
    void Initialize();
    void AddBuffersOf(const VegetationSettings& settings, size_t type);
    void Attach();
    void Detach();
    ICullingGroupSystem& UseCullingSystem(bool withJob);
    void OnQualityChange(const R4OQualitySettings& settings, R4OQualityGlobalSettings::Mode);

    std::vector<std::unique_ptr<InstancingCommandBuffer>> m_InstancingCommandBuffer;   // sorted by level of detail
    std::vector<std::vector<InstancingCommandBuffer*>> m_LOD_InstancingCommandBuffer;  // [level][kind of plant]
    std::vector<GrassTrunkData>* m_GrassTrunkDataArray = nullptr;
    Strong<Asset> dataOwner_;
    std::vector<int> m_RuntimeLODSparse = std::vector<int>(3);
    std::vector<float> m_RuntimeDistances;
    Ref<Camera> m_TargetCamera;
    Ref<ICullingGroupSystem> m_CullingGroupSystem;
    bool m_IsDirty = false, m_HasInitialized = false, m_HasAttachCommandBufferToTargetCamera = false;
};

}  // namespace client
