#include "client/script_api/game/EffectInterface.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"
#include "client/entity/control/FindCreature.h"
#include "client/gui/kit/ChildOperations.h"
#include "engine/core/Lists.h"

namespace client {
namespace {

constexpr auto priority = IEffectManager::Priority::eBelowNormal;

IEffectManager& Effects() {
    return *EffectSystemLocator::effectManager;
}
Quat Turned(const Vec3& degrees) {
    return Quat::Euler(degrees);
}
int HandleOf(const EffectObject* effect) {
    return effect ? effect->Handle() : 0;
}
std::shared_ptr<CreaturePtr> PointerTo(int64_t handle) {
    const Creature* creature = handle ? FindCreature(handle) : nullptr;
    return creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
}

}  // namespace

// ---- playing effects on creatures

int EffectInterface::PlayEffect_Creature_Position(Creature& who, int id, int lodlevel, bool pooled) {
    EffectObject* effect = nullptr;
    return Effects().PlayEffect(effect, id, AssetBundleNameLOD::MaxIfNone(lodlevel), who.GetPosition3D())
               ? effect->Handle()
               : -1;
}
int EffectInterface::PlayEffect_Creature_Transform(Creature& who, int id, int lodlevel, bool pooled,
                                                   const std::string& HPName, bool positionOnly) {
    return EntityPlayEffect(who.handle(), HPName, id);
}
int EffectInterface::EntityPlayEffect(int64_t handle, const std::string& hangpoint, int effectID) {
    Creature* creature = FindCreature(handle);
    return creature && creature->hasActor() ? creature->actor()->PlayEffect(hangpoint, effectID, true) : -1;
}
int EffectInterface::PlayEffect_Creature_Follow(Creature* who, int id, int lodlevel, bool pooled) {
    EffectObject* effect = nullptr;
    return Effects().PlayEffect(effect, id, AssetBundleNameLOD::MaxIfNone(lodlevel)) ? effect->Handle() : -1;
}

// ---- playing effects in the world

int EffectInterface::PlayEffect_World(int id, const Vec3& p, const Vec3& r, int lod, int layer) {
    EffectObject* effect = nullptr;
    Effects().PlayEffect(effect, id, lod, p, Turned(r), layer, LifeTimeType::Custom, priority);
    return HandleOf(effect);
}
int EffectInterface::PlayEffect_WorldXZ(int id, float x, float z, const Vec3& r, int lod) {
    float y = 0;
    EffectSystemLocator::world->DetectGround(x, z, y);
    return PlayEffect_World(id, {x, y, z}, r, lod, 0);
}
int EffectInterface::PlayEffect(int id, Transform* paren, float scale, uint8_t lod) {
    EffectObject* effect = nullptr;
    if (!Effects().PlayEffect(effect, id, lod, 0, LifeTimeType::Custom, priority)) return 0;
    effect->transform().SetParent(paren, Placement::Local);
    effect->SetLocalScale({scale, scale, scale});
    return effect->Handle();
}

int EffectInterface::PlayEffectMove(int id, uint8_t lod, const std::string& effectMovement, const Vec3& start,
                                    const Vec3& end, const std::optional<std::vector<int64_t>>& handles,
                                    const std::optional<std::vector<int>>& args, int hitEffectID,
                                    const std::function<void(int)>& onComplete) {
    const std::vector<int64_t> ends = handles.value_or(std::vector<int64_t>{0, 0});
    const std::vector<int> flight = args.value_or(std::vector<int>{0, 1, 0});
    return SkillEffectActionPlayer::PlayEffectMove({.effectID = id,
                                                    .LODLevel = lod,
                                                    .hitEffectID = hitEffectID,
                                                    .movement = effectMovement,
                                                    .start = start,
                                                    .end = end,
                                                    .source = PointerTo(At(ends, 0)),
                                                    .target = PointerTo(At(ends, 1)),
                                                    .groupIndex = At(flight, 0),
                                                    .groupCount = At(flight, 1),
                                                    .speed = float(At(flight, 2)) * EntityDefines::CMETER_TO_METER,
                                                    .completed = onComplete});
}

// ---- playing effects in windows

static int Scaled(EffectObject* effect, float scale, const std::string& mark = {}) {
    if (!effect) return 0;
    effect->SetLocalScale({scale, scale, scale});
    if (!mark.empty()) Effects().SetEffectGroupID(effect->Handle(), mark);
    return effect->Handle();
}
static Placement KeepsWorld(bool isWorldPos) {
    return isWorldPos ? Placement::World : Placement::Local;
}

int EffectInterface::PlayEffect_UI(int id, Transform& paren, float scale, int renderLayer, bool isWorldPos,
                                   int eventType) {
    return Scaled(
        Effects().PlayUIEffect(id, paren, KeepsWorld(isWorldPos), LifeTimeType(eventType), priority, renderLayer),
        scale);
}
int EffectInterface::PlayEffect_UIEX(int id, Transform& paren, const std::string& sortLayerID, int sortOrder,
                                     int renderLayer, float scale, int rotZero) {
    EffectObject* effect =
        Effects().PlayUIEffectEx(id, paren, sortLayerID, sortOrder, renderLayer, LifeTimeType::Custom, priority);
    if (effect && rotZero == 1) effect->SetLocalRotZero();
    return Scaled(effect, scale);
}
int EffectInterface::PlayEffect_UIByMark(const std::string& mark, int id, Transform& paren, float Scale, int lod,
                                         bool isWorldPos) {
    return Scaled(Effects().PlayUIEffect(id, paren, KeepsWorld(isWorldPos), LifeTimeType::Custom, priority, 0), Scale,
                  mark);
}
int EffectInterface::PlayEffect_UIEXByMark(const std::string& mark, int id, Transform& paren,
                                           const std::string& sortLayerID, int sortOrder, int layer) {
    if (mark.empty()) return -1;
    return Scaled(Effects().PlayUIEffectEx(id, paren, sortLayerID, sortOrder, layer, LifeTimeType::Custom, priority), 1,
                  mark);
}

// ---- effects that are playing

void EffectInterface::SleepEffect(int id, bool DetachOnRemove) {
    Effects().SleepEffect(id);
}
void EffectInterface::StopEffect(int id) {
    Effects().StopEffect(id);
}
void EffectInterface::StopAllEffect() {
    LogError("StopAllEffect is Obsolete");
}
void EffectInterface::StopEffectByMark(const std::string& mark) {
    Effects().StopEffectByGroupID(mark);
}
void EffectInterface::StopEffectByMarkList(const std::vector<std::string>& maskArray) {
    for (const std::string& mark : maskArray) StopEffectByMark(mark);
}
EffectObjectBase* EffectInterface::GetEffect(int handle) {
    return Effects().FindEffect(handle);
}
Transform* EffectInterface::GetEffectTransform(int handle) {
    if (EffectObjectBase* effect = GetEffect(handle)) return &effect->transform();
    throw MissingObject(fmt::format("there is no effect {}", handle));
}

void EffectInterface::SetEffect(int handle, Transform* parent, const Vec3& pos, const Vec3& rot, const Vec3& scale) {
    if (EffectObjectBase* effect = GetEffect(handle)) effect->transform().SetParent(parent);
    SetEffect(handle, pos, rot, scale);
}
void EffectInterface::SetEffect(int handle, const Vec3& pos, const Vec3& rot, const Vec3& scale) {
    EffectObjectBase* effect = GetEffect(handle);
    if (!effect) return;
    effect->transform().SetPosition(pos);
    effect->transform().SetRotation(Turned(rot));
    effect->SetLocalScale(scale);
}
void EffectInterface::SetEffectLocal(int handle, Transform* parent, const Vec3& pos, const Vec3& rot,
                                     const Vec3& scale) {
    if (EffectObjectBase* effect = GetEffect(handle)) effect->transform().SetParent(parent);
    SetEffectLocal(handle, pos, rot, scale);
}
void EffectInterface::SetEffectLocal(int handle, const Vec3& pos, const Vec3& rot, const Vec3& scale) {
    EffectObjectBase* effect = GetEffect(handle);
    if (!effect) return;
    effect->transform().SetLocalPosition(pos);
    effect->transform().SetLocalRotation(Turned(rot));
    effect->SetLocalScale(scale);
}
void EffectInterface::CollectEffect(bool collect) {
    Effects().CollectEffect(collect);
}

// ---- effects that are assigned to layers and models

int EffectInterface::GetDowloadEffectOfLayer(int layer) {
    auto found = s_downloadEffectOfLayer.find(layer);
    return found == s_downloadEffectOfLayer.end() ? 0 : found->second;
}

std::optional<std::vector<int>> EffectInterface::GetModelBackgroundEffectIDs(int modelID, const std::string& bodyPart) {
    const IAttachment* model = nullptr;
    if (bodyPart.empty())
        model = ActorModelConfig::GetBodyConfig(modelID);
    else
        model = ActorModelConfig::GetAttachmentConfig(bodyPart, modelID);
    const std::vector<int>* effects =
        model ? IdleEffectGroupData::GetBackgroundEffectIDs(model->GetIdleEffectGroup()) : nullptr;
    return effects ? std::optional(*effects) : std::nullopt;
}

void EffectInterface::OfferWidgetOperations() {
    ChildOperations widget;
    widget.Add(
        "SetChildPlayEffectEx", +[](Transform& child, int id, const std::string& sortLayerID, int sortOrder, int layer,
                                    const std::optional<std::string>& mark) {
            return mark ? PlayEffect_UIEXByMark(*mark, id, child, sortLayerID, sortOrder, layer)
                        : PlayEffect_UIEX(id, child, sortLayerID, sortOrder, layer, 1, 0);
        });
    widget.Add(
        "SetChildPlayEffect", +[](Transform& child, int id, int eventType) {
            return PlayEffect_UI(id, child, 1, child.sceneObject().layer(), true, eventType);
        });
}

}  // namespace client
