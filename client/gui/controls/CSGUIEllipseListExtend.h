// An ellipse of cards whose path is drawn by curves, and in whose cards one part floats.
#pragma once

#include "client/gui/controls/CSGUIEllipseList.h"

namespace client {

// On which side of the ellipse a part floats.
enum class FlotageType { NONE = 0, ALL = 1, UP = 2, DOWM = 3 };
BOOST_DESCRIBE_ENUM(FlotageType, NONE, ALL, UP, DOWM)

class CSGUIEllipseListExtend : public CSGUIEllipseList {
public:
    AnimationCurve m_FlotageCurveX, m_FlotageCurveY;  // by the card's place from left to right
    FlotageType m_FlotageTypeX = FlotageType::UP, m_FlotageTypeY = FlotageType::DOWM;
    AnimationCurve m_CosCurve, m_SinCurve;  // in place of the ellipse's, by halves of a turn
    bool m_IsCosCurve = false, m_IsSinCurve = false;
    std::string m_FlotageString;  // the part's path in a card; none: nothing floats

    void StartFlotage(const std::string& find_str);
    void CancelFlotage() { m_FlotageString.clear(); }

    BOOST_DESCRIBE_CLASS(CSGUIEllipseListExtend, (CSGUIEllipseList),
                         (m_FlotageCurveX, m_FlotageTypeX, m_FlotageCurveY, m_FlotageTypeY, m_CosCurve, m_IsCosCurve,
                          m_SinCurve, m_IsSinCurve, m_FlotageString, StartFlotage, CancelFlotage),
                         (), ())

protected:
    void CreateItemListEditor() override;
    void CleanupEditor() override;
    Vec2 PlaceOnPath(float angle, float halfTurns) const override;
    void UpdateListItem(int i, const Vec2& onPath) override;

private:
    void SaveListBall();
    Vec3 pos_ball;  // where the part rests
    std::vector<Ref<Transform>> m_ListBalls;
};

}  // namespace client
