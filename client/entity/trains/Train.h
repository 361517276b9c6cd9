// A ride through the map. A cut-scene on one of the train's nodes moves the rider and ends the ride by calling
// `Arrive`. If the node has `TimelineVariables`, its tracks find the rider in the variable "mainPlayerCreature".
//
// If the cut-scene ends without calling `Arrive`, the ride ends, too.
//
//     train.GetOn(hero);              // GAMELOGIC_TRAIN_START
//     train.GetOff();                 // ends the ride early; GAMELOGIC_TRAIN_END carries 0 then, and 1 on arrival
#pragma once

#include "client/entity/creature/CreaturePtr.h"
#include "engine/core/Claimed.h"
#include "engine/sequencer/Director.h"

namespace client {

class Creature;

class Train : public Component {
public:
    // Each contains a cut-scene that moves the rider: one for the local player, one for other riders.
    Ref<SceneObject> mainPlayerControlNode, otherPlayerControlNode;
    // false: others can ride, too, and the train is destroyed after one ride
    bool isMainPlayerOnly = true;

    void GetOn(Creature& creature);  // starts a ride; if somebody is riding already, that rider gets off first
    void GetOff() { End(false); }
    void Arrive() { End(true); }
    bool IsRunning() const { return m_PassagerPtr != nullptr; }
    bool IsCarrying(const Creature& creature) const;

    void Update() override;
    void OnDestroy() override { GetOff(); }  // the rider gets off

    BOOST_DESCRIBE_CLASS(Train, (Component), (mainPlayerControlNode, otherPlayerControlNode, isMainPlayerOnly, Arrive),
                         (), ())

private:
    void End(bool hasArrived, bool isFollowed = false);
    bool IsWayOver();
    void Release(Creature& rider) const;

    std::shared_ptr<CreaturePtr> m_PassagerPtr;  // the rider; null if the train isn't in use
    bool isMainPlayerOnTrain = false;
    Ref<Director> way_;  // director of the cut-scene that moves the rider; null if there is none
    bool hasLeft_ = false;
    Claim<bool> turns_, turnsSmoothly_;
};

// Receives the events that the train's cut-scene sends. Only `Arrive` has an effect.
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
