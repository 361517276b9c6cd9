#include "client/effects/play/EffectSystemLocator.h"

#include "client/frame/ObjectLookup.h"

namespace client {

void EffectSystemLocator::OnEffectLODChanged(int lodIndex, int maxIndex) {
    m_EffectLOD = lodIndex;
    m_MaxEffectLOD = maxIndex;
    onEffectLODChanged.Fire(lodIndex, maxIndex);
}

std::string EffectSystemLocator::GenerateUserID(const IObjectLookupItem& item, const std::string& guid, int index) {
    return fmt::format("{}_{}_{}", item.objectLookupID, guid, index);
}

}  // namespace client
