// Steps for train rides and slow motion, and steps that activate or deactivate objects of the map.

#include "client/action/ActionDefine.h"
#include "client/action/ActionKind.h"
#include "client/action/ActionRunner.h"
#include "client/common/components/BulletTimeObj.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/trains/TrainStation.h"
#include "client/frame/contracts/IMapCamera.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/live/MapManager.h"
#include "client/steps/Steps.h"
#include "client/tables/EntityTables.h"
#include "client/tables/SharedTable.h"
#include "engine/platform/Application.h"

namespace client {
namespace {

// Lets the creature ride a train, and ends with the ride. If the run is stopped, the creature gets off early. In any
// case, it is placed near the target.
class OnTrainAction : public Action {
public:
    ActionVariable<Vec3> TargetPoint;
    ActionVariable<int> DIR, TrainID, TrainStationID;
    float CameraFollowSpeedRatio = 0;
    bool CameraLookAtGroundOnly = false;
    // metres: a creature that is farther from the target after the ride is moved to the target
    float PositionErrorRange = 0;
    BOOST_DESCRIBE_CLASS(OnTrainAction, (Action),
                         (TargetPoint, DIR, TrainID, TrainStationID, CameraFollowSpeedRatio, CameraLookAtGroundOnly,
                          PositionErrorRange),
                         (), ())

private:
    void OnStart() override {
        train_ = FindTrain();
        if (train_) train_->GetOn(*m_Creature);
    }
    ActionStatus OnUpdate() override {
        if (!hasTrain_) return ActionStatus::Failure;
        return IsRiding() ? ActionStatus::Running : ActionStatus::Success;
    }
    void OnActionRunnerComplete() override {
        if (!std::exchange(hasTrain_, false)) return;
        if (IsRiding()) train_->GetOff();
        train_ = nullptr;
        const auto* teleport = FindRow<teleportconfig>(TrainStationID);
        // If the teleport leads to another map, the creature waits where the ride ended.
        if (!teleport || !teleport->isJump()) Place(TargetPoint);
        IMapCamera* camera = MapCameraLocator::mapCamera();
        if (camera && CurrentActionRunner()->GetSharedVariable<int>(N_RESET_CAMERA_POS_NOW) == 1)
            camera->ResetCameraPositionNow();
    }

    // Returns whether the creature is still on the train. Another creature may have taken the train in the meantime.
    bool IsRiding() const { return train_ && train_->IsCarrying(*m_Creature); }

    Train* FindTrain() {
        const int station = TrainStationID, train = TrainID;
        const TrainsServerCenter* center = TrainsServerCenter::OfMap();
        TrainStation* stop = center ? center->FindTrainStation(station) : nullptr;
        Train* found = stop ? stop->BuyTicket(train) : nullptr;
        hasTrain_ = found != nullptr;
        if (found || !Application::isDebugBuild) return found;
        LogError("{}", !center ? "No Configure TrainServerCenter "
                       : !stop ? fmt::format("No TrainStation {} found", station)
                               : fmt::format("No Train {} found", train));
        return nullptr;
    }
    void Place(const Vec3& goal) {
        Vec3 place = m_Creature->GetPosition3D();
        if (Distance(place, goal) > PositionErrorRange) place = goal;
        place.y = goal.y;
        m_Creature->transform().SetPosition(place);
    }

    Ref<Train> train_;
    bool hasTrain_ = false;
};

class BulletTimeAction : public Action {
public:
    float ScaleTime = 1, Duration = 0;
    BOOST_DESCRIBE_CLASS(BulletTimeAction, (Action), (ScaleTime, Duration), (), ())

private:
    void OnStart() override {
        constexpr const char* name = "BulletTimeTemp";
        // A map can have its own object, which also sends messages.
        const SceneObject* own = SceneObject::Find(name);
        auto* clock =
            own ? own->GetComponent<BulletTimeObj>() : &SceneObject::Create(name).AddComponent<BulletTimeObj>();
        if (clock) clock->StartBulletTime(ScaleTime, Duration);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

template <bool active>
class SwitchTriggeredObjAction : public Action {
public:
    int objIndex = -1;  // index of an object of the map (`DynamicObjBase`), 1 or higher
    BOOST_DESCRIBE_CLASS(SwitchTriggeredObjAction, (Action), (objIndex), (), ())

private:
    void OnStart() override {
        if (objIndex > 0) MapManager::Instance().SetTriggerObjActive(objIndex, active);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

}  // namespace

void RegisterStageSteps() {
    RegisterAction<SwitchTriggeredObjAction<true>>(ActionType::ActiveTriggeredObj);
    RegisterAction<SwitchTriggeredObjAction<false>>(ActionType::DeactiveTriggeredObj);
    RegisterAction<BulletTimeAction>(ActionType::BulletTime);
    RegisterAction<OnTrainAction>(ActionType::OnTrain);
}

}  // namespace client
