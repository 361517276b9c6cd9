// A ride through the map: a cut-scene on one of its nodes carries the rider along and ends it by `Arrive`. Tracks bind
// him by the variable "mainPlayerCreature", if the node has `TimelineVariables`.
//
// Where the way ends without that call he gets off, too.
//
//     train.GetOn(hero);              // GAMELOGIC_TRAIN_START
//     train.GetOff();                 // before its end; GAMELOGIC_TRAIN_END tells 0 then, 1 on arrival
#pragma once

#include "client/entity/creature/CreaturePtr.h"
#include "engine/core/Claimed.h"
#include "engine/sequencer/Director.h"

namespace client {

class Creature;

class Train : public Component {
public:
    Ref<SceneObject> mainPlayerControlNode, otherPlayerControlNode;  // with the ride for the player, and for others
    bool isMainPlayerOnly = true;                                    // else it can be ridden once

    void GetOn(Creature& creature);  // a rider before him gets off
    void GetOff() { End(false); }
    void Arrive() { End(true); }
    bool IsRunning() const { return m_PassagerPtr != nullptr; }
    bool IsCarrying(const Creature& creature) const;

    void Update() override;
    void OnDestroy() override { GetOff(); }  // nobody stays on a train that is gone

    BOOST_DESCRIBE_CLASS(Train, (Component), (mainPlayerControlNode, otherPlayerControlNode, isMainPlayerOnly, Arrive),
                         (), ())

private:
    void End(bool hasArrived);
    bool IsWayOver();
    void Release(Creature& rider) const;

    std::shared_ptr<CreaturePtr> m_PassagerPtr;  // none while it stands
    bool isMainPlayerOnTrain = false;
    Ref<Director> way_;  // none where nothing moves the rider
    bool hasLeft_ = false;
    Claim<bool> turns_, turnsSmoothly_;
};

// Hears the sequence's events.
class TrainEventReceiver : public Component {
public:
    Ref<Train> train;
    void Arrive() {
        if (train) train->Arrive();
    }
    void ApplyAnimation(int) {}
    void PlayEffect(int) {}
    void PlaySoundID(int) {}
    void SetTimeScale(float) {}

    BOOST_DESCRIBE_CLASS(TrainEventReceiver, (Component),
                         (train, Arrive, ApplyAnimation, PlayEffect, PlaySoundID, SetTimeScale), (), ())
};

}  // namespace client
