// A gate that only stops some players, such as those of another camp or below a level. The server or the scripts decide
// which gates are open for the local player.
#pragma once

#include "engine/navigation/Navigation.h"

namespace client {

using namespace engine;

enum class eSelectiveObstacleType { Level = 0, Sex = 1, Vocation = 2, StandPoint = 3, Max = 4 };
BOOST_DESCRIBE_ENUM(eSelectiveObstacleType, Level, Sex, Vocation, StandPoint, Max)

class SelectiveObstacle : public Component {
public:
    eSelectiveObstacleType mType = eSelectiveObstacleType::StandPoint;
    int mValue = 0;

    bool Matches(int type, int value) const { return int(mType) == type && mValue == value; }
    void SetActive(bool value) {
        if (mObstacle) mObstacle->SetEnabled(value);
    }

    // Opens the gate. MapObstacles closes it if necessary.
    void Awake() override {
        mObstacle = GetComponent<NavMeshObstacle>();
        SetActive(false);
    }

    BOOST_DESCRIBE_CLASS(SelectiveObstacle, (Component), (mType, mValue), (), ())

private:
    Ref<NavMeshObstacle> mObstacle;
};

}  // namespace client
