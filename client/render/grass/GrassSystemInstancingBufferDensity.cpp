// How dense the grass is, depending on the distance and the quality tier.
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/R4OQualitySettings.h"

namespace client {

// Combines the settings of the map and of the quality tier: every n-th plant is left out. If both are set, the smaller
// n wins, which leaves out more. 0 and 1 mean that no plant is left out.
static int GetSparse(int a, int b) {
    a = a > 1 ? a : 0;
    b = b > 1 ? b : 0;
    return a && b ? std::min(a, b) : a + b;
}

void GrassSystemInstancingBuffer::UpdateLodDistance() {
    OnQualityChange(R4OQualityGlobalSettings::currentSetting(), R4OQualityGlobalSettings::Mode::QualitySettings);
}

void GrassSystemInstancingBuffer::OnQualityChange(const R4OQualitySettings& settings, R4OQualityGlobalSettings::Mode) {
    if (!m_CullingGroupSystem) return;
    const float scale = settings.vegetationCullGroupDistanceScale;
    m_RuntimeDistances = {lodDistance1 * scale, lodDistance2 * scale, lodDistance3 * scale};
    m_RuntimeLODSparse = {GetSparse(lodSparse1, settings.vegetationLodSparse1),
                          GetSparse(lodSparse2, settings.vegetationLodSparse2),
                          GetSparse(lodSparse3, settings.vegetationLodSparse3)};
    m_CullingGroupSystem->SetCullingGroupBoundingDistances(m_RuntimeDistances);
    m_IsDirty = true;
}

void GrassSystemInstancingBuffer::AddBuffer(const GrassTrunkData& data) {
    const size_t lod = size_t(data.currentDistanceIndex);
    if (lod >= m_LOD_InstancingCommandBuffer.size()) return;
    const std::vector<InstancingCommandBuffer*>& kinds = m_LOD_InstancingCommandBuffer[lod];
    const int sparse = m_RuntimeLODSparse[lod];
    // Leaves out the first plant and then every n-th one. Counting down is cheaper than a division for each plant.
    for (int i = 0, untilGap = 0; i < data.childCount; ++i) {
        if (sparse && untilGap-- == 0) {
            untilGap = sparse - 1;
            continue;
        }
        const size_t type = data.m_GrassType[size_t(i)];
        if (type < kinds.size() && kinds[type]) kinds[type]->AddMatrix4x4(data.m_GrassMatrix[size_t(i)]);
    }
}

}  // namespace client
