// A ring of prizes with a pointer. The pointer makes some full turns and stops at the awarded prize, whose number is
// then passed to the window's script:
//
//     wheel:SetAwardIndex(3)
//     function Window:OnWheelStopped(window, number) ... end        -- "EndCallBack"
//
// Its speed is measured per frame, not per second.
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
    int Direction = -1;  // direction in which the pointer turns; -1: clockwise
    Ref<SceneObject> m_RouleetGroup, m_Pointer;
    float Rolltime = 0;    // number of full turns
    float StartAngle = 0;  // angle from which each run counts its full turns
    // true: each run counts its full turns from StartAngle; false: from the end of the last run
    bool RollNeedInit = true;
    float RollSpeed = 0, RealRollSpeed = 0;  // degrees a frame: in the full turns, and after them
    int AwardIndex = 0;                      // index of the awarded prize, from 0
    Ref<CSGUIWindowLua> winlua;
    std::string EndCallBack;
    bool IsClockWise = false;  // the prizes are arranged clockwise
    Ref<Transform> m_RouleetGroupTransform;
    int TotalAngle = 360;  // angle over which the prizes are spread

    void SetAwardIndex(int AIndex);  // sets the awarded prize, counted from 1, and starts the pointer
    void StartTurn() { Trigger = true; }
    void ResetTurn();  // stops without calling the script
    void ResetTheRoulette();
    void StartTheRoulette() { PointTowards(AwardIndex); }
    void ChangeTotalAngle() { TargetAngleNum = Rolltime * 360; }
    void ChangeTheDirection() { Direction = -Direction; }
    void CallLuaFunc(SceneObject* go, int index, const std::string& funcName);
    bool isTurning() const { return Trigger; }

    // Recreate the prizes; RunCircle also recreates the pointer. Called while a wheel is being designed, not at run
    // time.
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
    float GetRealTurnAngle() const;  // degrees from the pointer to the awarded prize
    bool Roll(float& done, float target, float speed);
    void PointTowards(int index);
    void CarryCounter();

    float TargetAngleNum = 360, AngleNum = 0, RealAngleNum = 0;
    std::optional<float> realTargetAngle_;  // degrees to turn after the full turns; set when these are done
    bool Trigger = false;
};
BOOST_DESCRIBE_ENUM(CircleRoulette::RoulletteType, PointerRouletteType, AreaRouletteType)

}  // namespace client
