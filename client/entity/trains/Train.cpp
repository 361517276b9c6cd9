#include "client/entity/trains/Train.h"

#include "client/entity/control/MoveControl.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/player/StorySystem.h"
#include "client/frame/MsgDispatcher.h"

namespace client {

void Train::GetOn(Creature& creature) {
    End(false, true);
    m_PassagerPtr = creature.creaturePtr();
    isMainPlayerOnTrain = creature.IsEntityOf(TYPE_MAIN_PLAYER);
    creature.StopMove(true, true);
    creature.EnableTrain(true);
    creature.SetOnGround(false, OffGroundReason::Train);
    creature.ChangeDir(0, true);
    turns_.Set(creature.SupportChangeDir, false);
    turnsSmoothly_.Set(creature.SupportChangeDirAnimation, false);
    creature.SetShadowEnable(false, HideEntityReasonFlag::Train);

    if (isMainPlayerOnTrain) StorySystem::Instance().SetTrain(this);
    sceneObject().SetActive(true);
    SetEnabled(true);
    way_ = nullptr;
    hasLeft_ = false;
    if (SceneObject* node = (isMainPlayerOnTrain ? mainPlayerControlNode : otherPlayerControlNode).get()) {
        node->SetActive(true);
        if (auto* director = node->GetComponent<Director>()) {
            if (CutSceneVariables* variables = director->variables())
                variables->SetVariable("mainPlayerCreature", &creature);
            way_ = director;
            director->Play();
            hasLeft_ = !director->isPlaying();  // if the director has nothing to play, the ride must end at once
        }
    }
    MsgDispatcher::SendMessage(GlobalEventType::GAMELOGIC_TRAIN_START, {});
}

bool Train::IsCarrying(const Creature& creature) const {
    return m_PassagerPtr && m_PassagerPtr->rawObject() == &creature;
}

void Train::Release(Creature& rider) const {
    rider.SetOnGround(true, OffGroundReason::Train);
    rider.SetShadowEnable(true, HideEntityReasonFlag::Train);
    const float heading = std::fmod(rider.transform().eulerAngles().y + 360, 360.0f);
    rider.transform().SetRotation(Quat::Euler(0, heading, 0));  // upright, whatever the train's rotation was
    rider.SetTargetDir(heading);
    if (isMainPlayerOnTrain) MoveControl::Req_Turn(uint16_t(heading));
    rider.EnableTrain(false);
}

// Ends the ride. The train is hidden if it is only for the local player or the next rider follows, otherwise destroyed.
void Train::End(bool hasArrived, bool isFollowed) {
    const std::shared_ptr<CreaturePtr> passenger = std::exchange(m_PassagerPtr, nullptr);
    if (!passenger) return;
    turns_.End();
    turnsSmoothly_.End();
    const Ref<Train> self = this;
    const bool wasMainPlayer = isMainPlayerOnTrain;
    if (auto* rider = dynamic_cast<Creature*>(passenger->rawObject())) Release(*rider);
    if (self) SetEnabled(false);
    if (self && (isMainPlayerOnly || isFollowed))
        sceneObject().SetActive(false);
    else if (self)
        Destroy(sceneObject());
    StorySystem::Instance().TrainEnd(wasMainPlayer);
    MsgDispatcher::SendMessage(GlobalEventType::GAMELOGIC_TRAIN_END, {hasArrived ? 1 : 0});
}

// True if the director is back at its start after having played, or if it has been destroyed.
bool Train::IsWayOver() {
    if (!way_) return way_.everSet();
    if (way_->time() > 0) hasLeft_ = true;
    return hasLeft_ && way_->time() == 0 && !way_->isPlaying();
}

void Train::Update() {
    if (!m_PassagerPtr) {
        SetEnabled(false);
        LogError("train {} with no passager", name());
    } else if (!m_PassagerPtr->IsVaild()) {
        GetOff();
    } else if (IsWayOver()) {
        LogWarning("the train {} reached the end of its path without a call of Arrive", name());
        GetOff();
    }
}

}  // namespace client
