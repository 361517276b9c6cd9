// Chooses between several enemies in range. Preferred enemies are treated as if they were nearer.
#include "client/entity/ai/AIStateManagerGroup.h"
#include "engine/core/Log.h"

namespace client {

void AIStateManagerGroup::SetPreferedTargetID(std::vector<int64_t> ids) {
    m_PreferedTargetID = std::move(ids);
    m_CurrentPreferedTargetType =
        m_PreferedTargetID.empty() ? m_PreferedTargetType : int(TargetSortFunctionIndex::PreferedTargetInputID);
}

void AIStateManagerGroup::SetTargetSortOrderFunc(int index, int version, TargetSortOrderFunc func) {
    if (index < 0) return;
    if (size_t(index) >= m_GetTargetSortOrderFunc.size())
        m_GetTargetSortOrderFunc.push_back({std::move(func), version});
    else if (SortOrder& known = m_GetTargetSortOrderFunc[size_t(index)]; known.version < version)
        known = {std::move(func), version};
}

// Sets the preference factor of each target by the current sort function. If that fails, all targets count the same.
// The function is copied, since it may replace itself during the call.
void AIStateManagerGroup::Weigh(std::vector<CollideInfo>& hits) const {
    const int type = m_CurrentPreferedTargetType;
    if (type < 0 || size_t(type) >= m_GetTargetSortOrderFunc.size()) return;
    const TargetSortOrderFunc order = m_GetTargetSortOrderFunc[size_t(type)].func;
    if (!order) return;
    try {
        for (CollideInfo& hit : hits) hit.sortOrder = order(*hit.entity);
    } catch (const std::exception& e) {
        LogException(e, "the order of targets");
        for (CollideInfo& hit : hits) hit.sortOrder = defaultTargetSortOrder;
    }
}

void AIStateManagerGroup::GetPreferedTarget(std::vector<CollideInfo>& hits) const {
    if (hits.size() < 2) return;
    Weigh(hits);
    auto rank = [](const CollideInfo& hit) {
        const float weighed = hit.distance * float(hit.sortOrder);
        return std::isnan(weighed) ? std::numeric_limits<float>::infinity() : weighed;
    };
    std::sort(hits.begin(), hits.end(), [&](const CollideInfo& a, const CollideInfo& b) { return rank(a) < rank(b); });
}

}  // namespace client
