#include "client/render/grass/ForceData.h"

namespace client {

void ForceData::UpdatePosition(const Vec3& position) {
    if (!m_Owner || (position - center_).sqrLength() < 0.01f) return;
    if (m_TailLife > 0.1f && isDrawn_) m_Tail.push_back({center_.x, center_.y, center_.z, 1});
    center_ = position;
    m_Owner->dirty = true;
}
void ForceData::UpdateScale(float scale) {
    m_Scale = scale;
    if (m_Owner) m_Owner->dirty = true;
}

void ForceData::Recycle() {
    ForceDataGroup* group = std::exchange(m_Owner, nullptr);
    if (!group) return;
    group->dirty = true;
    std::erase_if(group->m_ForceData, [this](const auto& each) { return each.get() == this; });
}

void ForceData::AdvanceTail(float delta) {
    for (Vec4& each : m_Tail) each.w -= delta / std::max(m_TailLife, 1e-3f);
    std::erase_if(m_Tail, [](const Vec4& each) { return each.w < 0; });
}

ForceDataGroup::~ForceDataGroup() {
    for (const auto& each : m_ForceData) each->m_Owner = nullptr;  // callers may still hold the points
}

std::shared_ptr<ForceData> ForceDataGroup::GetForceData(ForceDataType type, float tailLife) {
    auto data = std::make_shared<ForceData>();
    data->m_ForceDataType = type;
    data->m_TailLife = tailLife;
    data->m_Owner = this;
    m_ForceData.push_back(data);
    dirty = true;
    return data;
}

std::shared_ptr<ForceData> ForceDataGroup::AddImpact(ForceDataType type, float tailLife, float radius, float duration,
                                                     Ease ease) {
    auto data = GetForceData(type, tailLife);
    data->m_Scale = data->easeFrom_ = radius;
    data->easeDuration_ = duration;
    data->ease_ = ease;
    data->isEasing_ = true;
    return data;
}

void ForceDataGroup::AdvanceEases(float delta) {
    const std::vector<std::shared_ptr<ForceData>> all = m_ForceData;
    for (const auto& each : all) {
        if (!each->isEasing_) continue;
        each->easeTime_ += delta;
        if (!(each->easeDuration_ > 0) || each->easeTime_ > each->easeDuration_) {
            each->Recycle();
            continue;
        }
        each->UpdateScale(each->easeFrom_ * (1 - Evaluate(each->ease_, each->easeTime_ / each->easeDuration_)));
    }
}

// If there are more points than the force map can show, all trails are cut to the same length.
std::optional<std::vector<Matrix4>> ForceDataGroup::Update(float delta, bool moved) {
    bool changed = std::exchange(dirty, false) || moved;
    size_t tails = 0;
    for (const auto& each : m_ForceData) {
        changed |= !each->m_Tail.empty();  // includes the frame in which the last trail point disappears
        each->AdvanceTail(delta);
        tails += each->m_Tail.size();
    }
    if (!changed) return std::nullopt;
    const size_t points = std::min(m_ForceData.size(), most), room = most - points;
    const size_t longest = room < tails && points > 0 ? room / points : most;
    std::vector<Matrix4> places;
    auto add = [&](const Vec3& place, float scale) {
        places.push_back(Matrix4::TRS(place, Quat::identity, Vec3::one * scale));
    };
    for (size_t i = 0; i < points; ++i) {
        ForceData& each = *m_ForceData[i];
        each.isDrawn_ = true;
        add(each.center_, each.m_Scale);
        for (size_t k = 0; k < std::min(each.m_Tail.size(), longest); ++k)
            add({each.m_Tail[k].x, each.m_Tail[k].y, each.m_Tail[k].z}, each.m_Tail[k].w);
    }
    return places;
}

}  // namespace client
