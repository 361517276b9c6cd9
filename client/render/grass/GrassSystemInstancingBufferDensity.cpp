// How thick the grass stands: by distance, and by the quality tier.
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/R4OQualitySettings.h"

namespace client {

// Of so many plants one is left out: as the map says, or the quality tier, or, where both do, the one that leaves out
// more. 0 and 1 stand for none.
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
    // The first plant is left out, and after it each one whose turn it is; counting is cheaper than dividing.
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
