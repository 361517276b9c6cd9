#include "client/gui/controls/CSGUIEllipseListExtend.h"

namespace client {

void CSGUIEllipseListExtend::CreateItemListEditor() {
    CSGUIEllipseList::CreateItemListEditor();
    SaveListBall();
}
void CSGUIEllipseListExtend::CleanupEditor() {
    CSGUIEllipseList::CleanupEditor();
    m_ListBalls.clear();
}

void CSGUIEllipseListExtend::StartFlotage(const std::string& find_str) {
    m_FlotageString = find_str;
    if (const Transform* part = m_Prefab ? m_Prefab->transform().Find(find_str) : nullptr)
        pos_ball = part->localPosition();
    SaveListBall();
}

void CSGUIEllipseListExtend::SaveListBall() {
    m_ListBalls.clear();
    if (m_FlotageString.empty()) return;
    for (const ListItem& item : items())
        m_ListBalls.emplace_back(item.rectTransform ? item.rectTransform->Find(m_FlotageString) : nullptr);
}

Vec2 CSGUIEllipseListExtend::PlaceOnPath(float angle, float halfTurns) const {
    return {m_IsCosCurve ? m_CosCurve.Evaluate(halfTurns) : std::cos(angle),
            m_IsSinCurve ? m_SinCurve.Evaluate(halfTurns) : std::sin(angle)};
}

void CSGUIEllipseListExtend::UpdateListItem(int i, const Vec2& onPath) {
    CSGUIEllipseList::UpdateListItem(i, onPath);
    if (m_FlotageString.empty() || size_t(i) >= m_ListBalls.size() || !m_ListBalls[size_t(i)]) return;
    auto floats = [&](FlotageType type) {
        if (type == FlotageType::ALL) return true;
        return type != FlotageType::NONE && (type == FlotageType::UP) == (onPath.y * m_Height > 0);
    };
    const float x = onPath.x * m_Width;
    Vec3 place = pos_ball;
    if (floats(m_FlotageTypeX)) place.x += m_FlotageCurveX.Evaluate(x);
    if (floats(m_FlotageTypeY)) place.y += m_FlotageCurveY.Evaluate(x);
    m_ListBalls[size_t(i)]->SetLocalPosition(place);
}

}  // namespace client
