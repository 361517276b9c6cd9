#include "client/entity/followers/ClientCreature.h"

#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {
namespace {

constexpr float lookInterval = 0.3f;            // seconds between two searches for a path or a free place
constexpr float easy = 0.85f, hurried = 1.55f;  // speed factors when close to the owner and when far behind

}  // namespace

ClientCreature& ClientCreature::Create(Creature& owner, int modelID, float speed, float radius, bool follow) {
    auto& made = SceneObject::Create("ClientCreature", owner.transform().parent()).AddComponent<ClientCreature>();
    made.transform().SetPosition(owner.GetPosition3D());
    made._target = owner.creaturePtr();
    made._speed = speed;
    made._minDistance = radius;
    made._maxDistance = radius * 1.25f;
    made._distance = radius * 0.8f;
    made._follow = follow;
    made.ChangeModel(modelID);
    return made;
}

void ClientCreature::Awake() {
    _actor = &SceneObject::Create("body", &transform()).AddComponent<Actor>();
    _actor->SetOwner(*this);
    _actor->SetMountLoadCallBack([this](AttachmentSlot&, bool) { _actor->ApplyMountAnimation(*_actor->mountActor()); });
}

void ClientCreature::OnDestroy() {
    if (m_ShadowNode) m_ShadowNode->Despawn();
}

void ClientCreature::ChangeModel(int modelID) {
    _actor->LoadMainAsset(modelID);
    SetShadow(modelID);
}
void ClientCreature::SetShadow(int bodyID) {
    if (bodyID == 0) return;
    const charModelInfo* body = ActorModelConfig::GetBodyConfig(bodyID);
    if (!body) return LogError("unable to find body config {}", bodyID);
    EntityStaticPrefabs* templates = EntityStaticPrefabs::Instance();
    if (!m_ShadowNode && templates) m_ShadowNode = templates->CreateShadowNode(0);
    if (!m_ShadowNode) return;
    m_ShadowNode->SetupRoot(_actor->transform());
    m_ShadowNode->transform().SetLocalScale(
        Vec3::one * OptionInterface::GetShadowScale(body->Bounds.size() > 3 ? body->Bounds[3] : 0));
}

Creature* ClientCreature::Owner() const {
    return dynamic_cast<Creature*>(_target->rawObject());
}

void ClientCreature::EnableFollow(bool follow) {
    _follow = follow;
    if (!follow) return SetWalking(false);
    if (Creature* owner = Owner()) CheckState(*owner, true);
}

void ClientCreature::Update() {
    Creature* owner = Owner();
    if (!owner) return Destroy(sceneObject());
    if (_follow) CheckState(*owner, false);
    ShowWith(*owner);
}

// Hides the follower with its owner, so that it doesn't reveal the owner's position. It keeps following while hidden.
void ClientCreature::ShowWith(const Creature& owner) {
    const bool shows =
        owner.IsVisible() && owner.IsRendererLayerVisible() && owner.m_StealthShowType != StealthShowType::eTransparent;
    SceneObject& body = _actor->sceneObject();
    if (body.activeSelf() == shows) return;
    body.SetActive(shows);
    if (shows) _actor->SetVisible(true);  // also restores the pose and the walk animation
}

// ---- states

void ClientCreature::CheckState(Creature& owner, bool forceRepath) {
    const float distance = Distance(transform().position().xz(), owner.GetPosition2D());
    switch (_followState) {
        case stateWait:
            if (distance > _minDistance)
                _followState = stateFollow;
            else if (IsTimeToLook())
                Wait(owner);
            break;
        case stateFollow:
            Follow(owner, distance, forceRepath);
            break;
        case stateStand:
            StandBy(distance);
            break;
    }
    CheckGround(owner);
}

bool ClientCreature::IsTimeToLook() {
    _timePass += Time::delta();
    if (_timePass <= lookInterval) return false;
    _timePass = 0;
    return true;
}

// Moves aside if the owner's pet is too close.
void ClientCreature::Wait(Creature& owner) {
    const Creature* pet = PetOf(owner);
    if (!IsCrowdedBy(pet) || !GetNearCanStandPos(owner, tempPos)) return;
    tempPet = pet->creaturePtr();
    _followState = stateStand;
}

void ClientCreature::Follow(Creature& owner, float distance, bool forceRepath) {
    if (distance < _distance) {
        _followState = stateWait;
        return SetWalking(false);
    }
    if (IsTimeToLook() || forceRepath) MoveToPosition(owner.GetPosition3D());
    if (_startMove) DoMove(_speed * (distance < _minDistance ? easy : distance > _maxDistance ? hurried : 1));
}

void ClientCreature::StandBy(float distance) {
    if (IsTimeToLook()) MoveToPosition(tempPos);
    if (_startMove) DoMove(_speed * easy);
    if (distance <= _maxDistance && IsCrowdedBy(dynamic_cast<Creature*>(tempPet->rawObject()))) return;
    _followState = stateFollow;
    SetWalking(false);
}

Creature* ClientCreature::PetOf(const Creature& owner) const {
    if (!EntityManager::Instance()) return nullptr;
    for (auto& [handle, each] : EntityManager::Instance()->entities())
        if (each && each->IsEntityOf(TYPE_PLAYER_PET) && each->EntityAttr() &&
            RecordOf(*each).owner() == owner.handle())
            return each.get();
    return nullptr;
}
bool ClientCreature::IsCrowdedBy(const Creature* pet) const {
    return pet && Distance(transform().position().xz(), pet->GetPosition2D()) < petRoom;
}

}  // namespace client
