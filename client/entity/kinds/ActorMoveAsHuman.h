// Walks a model along a list of points, turning smoothly.
//
//     ActorMoveAsHuman& walker = model.GetOrAddComponent<ActorMoveAsHuman>();
//     walker.Init(actor);
//     walker.MoveTo(points, ActorAnimationID::walk, 2.5f, [] { LogInfo("there"); });      // metres a second
#pragma once

#include "client/actor/model/Actor.h"

namespace client {

class ActorMoveAsHuman : public Component {
public:
    // distances in metres at which the model heads for the next point, and stops at the last one
    float moveNextDist = 0.1f, stopDist = 0.1f;
    float turnSpeed = 6;
    float animationRate = 5;  // walking speed for which the animation was made, in metres per second
    float currentSpeed = 1;
    int currentAnimationID = 0;
    bool moveing = false;

    void Init(Actor& actor) { currentActor = &actor; }
    virtual void MoveTo(std::vector<Vec3> points, int animationID, float speed, std::function<void()> callback);
    virtual void StopMove();  // stops on the spot, without a callback
    void Pause() { tmpMoveing = std::exchange(moveing, false); }
    void Resume() { moveing = tmpMoveing; }
    void PlayMoveAction(int animationId, float speed);
    Sequence YieldPlayMoveAction();  // repeats PlayMoveAction after 0.2 s, for a model that is still loading

    void Update() override;

    BOOST_DESCRIBE_CLASS(ActorMoveAsHuman, (Component), (moveNextDist, stopDist, turnSpeed, animationRate), (), ())

protected:
    virtual void OnArrival();

private:
    Vec3 WayAhead();

    Ref<Actor> currentActor;
    std::vector<Vec3> verts;
    std::function<void()> ArrivalCallBack;
    size_t wp = 0;  // index of the next point
    bool tmpMoveing = false;
};

}  // namespace client
