// A ring of prizes with a pointer: some full turns, then on to the awarded one, whose number the window's script hears.
//
//     wheel:SetAwardIndex(3)
//     function Window:OnWheelStopped(window, number) ... end        -- "EndCallBack"
//
// It steps by frames, not by seconds.
#pragma once

#include "client/gui/windows/CSGUIWindowLua.h"

namespace client {

class CircleRoulette : public CSGUIWidgetBase {
public:
    enum class RoulletteType { PointerRouletteType = 0, AreaRouletteType = 1 };

    std::vector<Ref<SceneObject>> GoList;  // the prizes
    RoulletteType m_RouletteType = RoulletteType::PointerRouletteType;
    Ref<Transform> ParentRoot;
    Ref<SceneObject> ChildPrefab;
    int GenChildCount = 0;
    int Direction = -1;  // of the pointer
    Ref<SceneObject> m_RouleetGroup, m_Pointer;
    float Rolltime = 0;                      // full turns
    float StartAngle = 0;                    // where the count of each run begins
    bool RollNeedInit = true;                // or it goes on from where the last one ended
    float RollSpeed = 0, RealRollSpeed = 0;  // degrees a frame: for the full turns, and for the rest
    int AwardIndex = 0;                      // from 0 on
    Ref<CSGUIWindowLua> winlua;
    std::string EndCallBack;
    bool IsClockWise = false;  // how the prizes lie
    Ref<Transform> m_RouleetGroupTransform;
    int TotalAngle = 360;  // that the prizes share

    void SetAwardIndex(int AIndex);  // from 1 on; it begins to turn
    void StartTurn() { Trigger = true; }
    void ResetTurn();  // stops it, without a call
    void ResetTheRoulette();
    void StartTheRoulette() { PointTowards(AwardIndex); }
    void ChangeTotalAngle() { TargetAngleNum = Rolltime * 360; }
    void ChangeTheDirection() { Direction = -Direction; }
    void CallLuaFunc(SceneObject* go, int index, const std::string& funcName);
    bool isTurning() const { return Trigger; }

    // For who designs a wheel.
    void RunCircle();
    void GenerateRouletteGroup();
    void GenerateRouletteList(Transform& pRoot);
    void ClearRouletteList();
    void GeneratePointerGroup();
    void InitializeCircle();

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(CircleRoulette, (CSGUIWidgetBase),
                         (GoList, m_RouletteType, ParentRoot, ChildPrefab, GenChildCount, Direction, m_RouleetGroup,
                          m_Pointer, Rolltime, StartAngle, RollNeedInit, RollSpeed, RealRollSpeed, AwardIndex, winlua,
                          EndCallBack, IsClockWise, m_RouleetGroupTransform, TotalAngle, SetAwardIndex,
                          ResetTheRoulette, StartTheRoulette, ChangeTheDirection, ChangeTotalAngle, StartTurn,
                          ResetTurn, InitializeCircle),
                         (), ())

private:
    SceneObject* Prize(int index) const;
    float GetRealTurnAngle() const;  // from where the pointer stands to the awarded one
    bool Roll(float& done, float target, float speed);
    void PointTowards(int index);
    void CarryCounter();

    float TargetAngleNum = 360, AngleNum = 0, RealAngleNum = 0;
    std::optional<float> realTargetAngle_;  // once the full turns are done
    bool Trigger = false;
};
BOOST_DESCRIBE_ENUM(CircleRoulette::RoulletteType, PointerRouletteType, AreaRouletteType)

}  // namespace client
