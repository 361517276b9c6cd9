// A list of cards on an ellipse, or on a path that curves define. Each card can contain a floating part, which moves
// relative to the card while the list turns.
#pragma once

#include "client/gui/controls/CSGUIEllipseList.h"

namespace client {

// The part of the ellipse on which a card's floating part moves: none, all, the upper or the lower half.
enum class FlotageType { NONE = 0, ALL = 1, UP = 2, DOWM = 3 };
BOOST_DESCRIBE_ENUM(FlotageType, NONE, ALL, UP, DOWM)

class CSGUIEllipseListExtend : public CSGUIEllipseList {
public:
    AnimationCurve m_FlotageCurveX, m_FlotageCurveY;  // offset of the floating part, by the card's horizontal position
    FlotageType m_FlotageTypeX = FlotageType::UP, m_FlotageTypeY = FlotageType::DOWM;
    AnimationCurve m_CosCurve, m_SinCurve;  // used in place of cosine and sine; 1 on the x axis is 180 degrees
    bool m_IsCosCurve = false, m_IsSinCurve = false;
    std::string m_FlotageString;  // path of the floating part in a card; empty: none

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
    Vec3 pos_ball;  // position of the card's floating part at rest
    std::vector<Ref<Transform>> m_ListBalls;
};

}  // namespace client
