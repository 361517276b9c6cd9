// A small follower that walks behind its owner and is visible only while the owner is. It keeps a distance, makes room
// for the owner's pet, and returns to the owner if it gets stuck.
//
//     ClientCreature& fox = ClientCreature::Create(hero, 2001, 3, 2, true);      // 3 metres a second, 2 metres away
#pragma once

#include "client/actor/model/Actor.h"
#include "client/entity/creature/CreaturePtr.h"
#include "client/scene/paths/NavMeshPathEx.h"

namespace client {

class Creature;
class ShadowNode;

class ClientCreature : public Component, public IActorOwner {
public:
    static ClientCreature& Create(Creature& owner, int modelID, float speed, float radius, bool follow);

    void ChangeModel(int modelID);
    void SetSpeed(float speed) { _speed = speed; }
    void EnableFollow(bool follow);
    void Mount(int ID) { ID == 0 ? _actor->UnMount() : _actor->Mount(ID, true); }

    bool StateIsMoving() const override { return _startMove; }
    void Awake() override;
    void Update() override;
    void LateUpdate() override { _actor->OnLateUpdate(); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(ClientCreature, (Component), (), (), ())

private:
    static constexpr float petRoom = 1;  // minimum distance to the owner's pet, in metres
    enum FollowState { stateWait, stateFollow, stateStand };

    void SetShadow(int bodyID);
    void ShowWith(const Creature& owner);
    Creature* Owner() const;
    Creature* PetOf(const Creature& owner) const;
    bool IsCrowdedBy(const Creature* pet) const;

    void CheckState(Creature& owner, bool forceRepath);
    void Wait(Creature& owner);
    void Follow(Creature& owner, float distance, bool forceRepath);
    void StandBy(float distance);
    bool IsTimeToLook();
    void CheckGround(Creature& owner);

    void MoveToPosition(Vec3 end);
    void DoMove(float speed);
    void WalkToNextCorner();
    void SetWalking(bool walking);
    void FaceTo(Vec2 place);
    bool GetNearCanStandPos(Creature& owner, Vec3& place) const;

    Actor* _actor = nullptr;  // the model, on a child object together with the shadow
    Ref<ShadowNode> m_ShadowNode;
    std::shared_ptr<CreaturePtr> _target = CreaturePtr::emptyptr();
    float _speed = 3;
    // distances to the owner at which it stops, starts to follow, and speeds up
    float _distance = 2, _minDistance = 2.4f, _maxDistance = 2.5f;
    bool _follow = false;

    FollowState _followState = stateWait;
    bool _startMove = false;
    Vec2 _targetPosition;  // next corner of the path
    NavMeshPathEx mPath;
    float _timePass = 0;
    double checkVailTimer = 0;
    Vec3 tempPos;  // where it goes to make room for the owner's pet
    std::shared_ptr<CreaturePtr> tempPet = CreaturePtr::emptyptr();
};

}  // namespace client
