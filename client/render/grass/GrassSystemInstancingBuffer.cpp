#include "client/render/grass/GrassSystemInstancingBuffer.h"

#include "client/render/R4OSystem.h"
#include "client/render/grass/DefaultCullingGroupSystem.h"
#include "client/render/grass/JobSystemCullingGroupSystem.h"
#include "engine/core/Errors.h"
#include "engine/core/SceneObject.h"

namespace client {

void GrassSystemInstancingBuffer::Awake() {
    R4OQualityGlobalSettings::onQualitySettingsChange.Add({this, &GrassSystemInstancingBuffer::OnQualityChange});
}
void GrassSystemInstancingBuffer::OnEnable() {
    ImmediateDrawer::OnEnable();
    Attach();
    m_IsDirty = true;
}
void GrassSystemInstancingBuffer::OnDisable() {
    ImmediateDrawer::OnDisable();
    Detach();
}
void GrassSystemInstancingBuffer::OnDestroy() {
    R4OQualityGlobalSettings::onQualitySettingsChange.Remove({this, &GrassSystemInstancingBuffer::OnQualityChange});
    Detach();
    m_LOD_InstancingCommandBuffer.clear();
    for (auto& each : std::exchange(m_InstancingCommandBuffer, {})) InstancingCommandBuffer::Recycle(std::move(each));
    if (m_CullingGroupSystem) m_CullingGroupSystem->SetEnabled(false);
    if (m_GrassTrunkDataArray)
        for (GrassTrunkData& trunk : *m_GrassTrunkDataArray)
            trunk.owner = nullptr;  // the clumps belong to an asset that may outlive this component
}

// ---- one buffer for each kind of plant and level of detail

void GrassSystemInstancingBuffer::Initialize() {
    if (std::exchange(m_HasInitialized, true)) return;
    m_TargetCamera = R4OSystemLocator::R4OSystemInstance().mainCamera();
    if (!m_TargetCamera) m_TargetCamera = Camera::main();
    maxLOD = std::clamp(maxLOD, 1, 3);
    m_LOD_InstancingCommandBuffer.assign(size_t(maxLOD),
                                         std::vector<InstancingCommandBuffer*>(vegetationLODSettings.size()));
    for (size_t type = 0; type < vegetationLODSettings.size(); ++type) AddBuffersOf(vegetationLODSettings[type], type);
    std::stable_sort(m_InstancingCommandBuffer.begin(), m_InstancingCommandBuffer.end(),
                     [](const auto& a, const auto& b) { return a->commandOrder < b->commandOrder; });
    Attach();
}

// Adds the buffers of one kind of plant. The first level without a mesh or a material, and all levels after it, share
// the buffer of the last complete level.
void GrassSystemInstancingBuffer::AddBuffersOf(const VegetationSettings& settings, size_t type) {
    const auto& looks = settings.lodSettings;
    const auto incomplete = std::find_if(looks.begin(), looks.end(), [](const VegetationLODSettings& look) {
        return !look.instanceMesh || !look.instanceMaterial;
    });
    const auto count = size_t(incomplete - looks.begin());
    if (count == 0) throw MissingObject(fmt::format("plant {} has no mesh or no material", type));
    InstancingCommandBuffer* buffer = nullptr;
    for (size_t lod = 0; lod < size_t(maxLOD); ++lod) {
        if (lod < count) {
            m_InstancingCommandBuffer.push_back(
                InstancingCommandBuffer::Get(*looks[lod].instanceMesh, *looks[lod].instanceMaterial, int(lod),
                                             fmt::format(" vegetationType : {} lod: {}", type, lod)));
            buffer = m_InstancingCommandBuffer.back().get();
        }
        m_LOD_InstancingCommandBuffer[lod][type] = buffer;
    }
}

void GrassSystemInstancingBuffer::Attach() {
    if (!m_TargetCamera || m_InstancingCommandBuffer.empty() || !activeAndEnabled()) return;
    if (std::exchange(m_HasAttachCommandBufferToTargetCamera, true)) return;
    for (const auto& each : m_InstancingCommandBuffer)
        m_TargetCamera->AddCommandBuffer(each->cameraEvent, each->commandBuffer);
    // Makes the culling fill the buffers again.
    if (m_CullingGroupSystem) m_CullingGroupSystem->SetCullingCamera(m_TargetCamera.get());
}
void GrassSystemInstancingBuffer::Detach() {
    if (!std::exchange(m_HasAttachCommandBufferToTargetCamera, false)) return;
    for (const auto& each : m_InstancingCommandBuffer) {
        each->Clear();
        if (m_TargetCamera) m_TargetCamera->RemoveCommandBuffer(each->cameraEvent, each->commandBuffer);
    }
}

// ---- culling of the clumps

void GrassSystemInstancingBuffer::SetGrassTrunkData(std::vector<GrassTrunkData>& data, Strong<Asset> ofAsset) {
    if (data.empty() || useMeshRenderer) return;
    try {
        Initialize();
        m_GrassTrunkDataArray = &data;
        UseCullingSystem(cullWithJobSystem);
        dataOwner_ = std::move(ofAsset);  // released only now: nothing refers to the previous asset's clumps any more
        UpdateLodDistance();
    } catch (const std::exception& e) {
        LogException(e, Describe());  // the map is shown without grass
        SetEnabled(false);
    }
}

ICullingGroupSystem& GrassSystemInstancingBuffer::UseCullingSystem(bool withJob) {
    ICullingGroupSystem* system;
    if (withJob)
        system = &sceneObject().GetOrAddComponent<JobSystemCullingGroupSystem>();
    else
        system = &sceneObject().GetOrAddComponent<DefaultCullingGroupSystem>();
    m_CullingGroupSystem = system;
    system->SetEnabled(true);  // the system was disabled when its previous user was destroyed
    system->SetGrassTrunkData(*m_GrassTrunkDataArray, *this);
    system->SetCullingCamera(m_TargetCamera.get());
    return *system;
}

void GrassSystemInstancingBuffer::SetCullingGroupSystemEditor(bool withJob) {
    cullWithJobSystem = withJob;
    if (!m_GrassTrunkDataArray) return;
    if (m_CullingGroupSystem) DestroyImmediate(*m_CullingGroupSystem);
    for (GrassTrunkData& trunk : *m_GrassTrunkDataArray) trunk.isVisible = false;
    ClearBuffer();
    UseCullingSystem(withJob).SetCullingGroupBoundingDistances(m_RuntimeDistances);
}

void GrassSystemInstancingBuffer::SetCullingCamera(Camera* camera) {
    if (!camera || camera == m_TargetCamera.get()) return;
    Detach();
    m_TargetCamera = camera;
    Attach();
}

// ---- collecting and drawing the visible plants

void GrassSystemInstancingBuffer::ClearBuffer() {
    for (const auto& each : m_InstancingCommandBuffer) each->Clear();
}

void GrassSystemInstancingBuffer::Render() {
    if (!activeAndEnabled()) return;
    m_IsDirty = false;
    for (const auto& each : m_InstancingCommandBuffer) {
        if (renderWithCommandBufferToTargetCamera)
            each->CommandBufferDrawMeshInstanced();
        else if (renderWithInstancingAPI)
            each->GraphicsDrawMeshInstanced();
        else
            each->GraphicsDrawMesh();
    }
}

int GrassSystemInstancingBuffer::instanceCount() const {
    int sum = 0;
    for (const auto& each : m_InstancingCommandBuffer) sum += each->instanceCount();
    return sum;
}
int GrassSystemInstancingBuffer::drawCount() const {
    int sum = 0;
    for (const auto& each : m_InstancingCommandBuffer) sum += each->drawCount();
    return sum;
}

void GrassSystemInstancingBuffer::OnGUI() {
    if (!showGUI || m_InstancingCommandBuffer.empty()) return;
    Rect row{0, 200, 300, 32};
    auto next = [&] { return std::exchange(row, Rect{row.x, row.y + 32, row.width, row.height}); };
    Box(name(), next());
    if (bool jobs = Toggle(cullWithJobSystem, "cullWithJobSystem", next()); jobs != cullWithJobSystem)
        SetCullingGroupSystemEditor(jobs);
    const bool instanced = Toggle(renderWithInstancingAPI, "renderWithInstancingAPI", next());
    if (std::exchange(renderWithInstancingAPI, instanced) != instanced) m_IsDirty = true;
    for (size_t i = 0; i < m_InstancingCommandBuffer.size(); ++i)
        Label(fmt::format("LOD{} : {}", i, m_InstancingCommandBuffer[i]->DescribeBatches()), next());
    const bool recorded = renderWithCommandBufferToTargetCamera;
    Label(fmt::format("InstanceCount={}, DC cmd={} gl={}", instanceCount(), recorded ? drawCount() : 0,
                      recorded ? 0 : drawCount()),
          next());
    Label(
        fmt::format("CullGroupSphereCount={}", m_CullingGroupSystem ? m_CullingGroupSystem->boundingSphereCount() : 0),
        next());
    Label(fmt::format("CommandCount={}, Dirty={}", m_InstancingCommandBuffer.size(), m_IsDirty), next());
}

}  // namespace client
