/*
 * Loads and owns the objects that float beside a creature. A change goes through Begin, which
 * clears the slot of a hidden outfit part, ignores an object that is already there and otherwise
 * records the new id; then the slot is filled with new followers. Each Follower requests its model
 * when constructed and sets it up in OnLoaded. Until then its flow() is null and ForEachFlowObject
 * skips it. A changed enabled state reaches the loaded objects through EnableAll.
 */
#include "client/entity/looks/FlowObjectModule.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/slots/AttachmentBehavior.h"
#include "client/assets/pools/PoolManager.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/HaloModule.h"
#include "client/tables/SharedTable.h"

namespace client {

// One floating object. If it is destroyed while its model is loading, the model never appears.
class FlowObjectModule::Follower {
public:
    Follower(FlowObjectModule& module, const charModelInfo& body, FlowType type, FlowMode mode, float angle)
        : module_(module), body_(body), type_(type), mode_(mode), angle_(angle) {
        // Requested in the body, when all members are initialised, so the callback finds them
        // ready even if it comes at once.
        spawner_.SpawnGameObject(body.GetABName(), "", [this](const PooledAssetPtr& asset) { OnLoaded(asset); });
    }
    ~Follower() {
        // The order matters. The spawner goes first, because its callback uses this follower. The
        // effects hang under the pooled object and are stopped before it is despawned, or they
        // would go back to the pool with it.
        spawner_.Reset();
        for (int handle : effects_) EffectSystemLocator::effectManager->StopEffect(handle);
        if (asset_) asset_->Despawn();
    }

    FlowObject* flow() const { return flow_.get(); }

private:
    void OnLoaded(const PooledAssetPtr& asset) {
        // After a failed load flow() stays null, so the follower remains in its slot but calls
        // pass it by.
        if (!asset) return;
        asset_ = asset;
        // A pooled copy may still have the component from an earlier use, so it is reused if
        // present.
        flow_ = &asset->GetOrAddRuntimeComponent<FlowObject>();
        flow_->setFlowEffectVisibleAction = [this](bool show) { ShowEffects(show); };
        flow_->transform().SetParent(module_.m_Owner.ModelRoot(), Placement::Local);
        flow_->SetTargetTransform(&module_.m_Owner.transform());
        flow_->SetRendererLayer(module_.m_Owner.sceneObject().layer());
        SpawnEffects();
        if (type_ == FlowType::Flag) {
            flow_->SetFlowModel(mode_);
        } else if (const auto* row = FindRow<zhibaomodelconfig>(body_.id)) {
            flow_->SetAroundInfo(*row, angle_);
            // Changes of the enabled state that came during loading missed this follower, so the
            // current state is read here.
            flow_->SetEnabledByOwner(module_.isFlowEnabled());
        }
    }

    void SpawnEffects() {
        // The effects in the model's row take precedence. Only if it lists none does the idle
        // group apply, whose names are hard points on a model with AttachmentBehavior and child
        // names otherwise.
        for (const strIntData& effect : body_.GetEffects()) PlayEffect(FindChild(effect.sval), effect.ival);
        if (!body_.GetEffects().empty()) return;
        const auto* idle = IdleEffectGroupData::GetEffectIDs(body_.GetIdleEffectGroup());
        const auto* model = flow_->GetComponent<AttachmentBehavior>();
        for (size_t i = 0; idle && i < idle->size(); ++i) {
            // Stays null for an empty name; PlayEffect then attaches the effect to the object
            // itself.
            Transform* place = nullptr;
            if (model && !(*idle)[i].sval.empty()) model->GetHardPoint((*idle)[i].sval, place);
            PlayEffect(model ? place : FindChild((*idle)[i].sval), (*idle)[i].ival);
        }
    }
    Transform* FindChild(const std::string& name) const {
        return name.empty() ? nullptr : flow_->transform().Find(name);
    }

    void PlayEffect(Transform* place, int effectID) {
        EffectObject* effect = nullptr;
        const Creature& owner = module_.m_Owner;
        if (!EffectSystemLocator::effectManager->PlayEffect(effect, effectID, owner.effectQualityLevel(),
                                                            owner.sceneObject().layer(), LifeTimeType::Loop))
            return;
        effect->transform().SetParent(place ? place : &flow_->transform(), Placement::Local);
        // Only the handle is kept. ShowEffects looks it up each time, so an effect that no longer
        // exists is skipped.
        effects_.push_back(effect->Handle());
    }
    void ShowEffects(bool show) {
        for (int handle : effects_)
            if (EffectObjectBase* effect = EffectSystemLocator::effectManager->FindEffect(handle))
                effect->SetVisible(show);
    }

    FlowObjectModule& module_;
    // Refers to the row without copying it, so the row must outlive the follower.
    const charModelInfo& body_;
    const FlowType type_;
    const FlowMode mode_;
    // In degrees. ChangeFlagObject passes -1, which is not read for flags.
    const float angle_;
    GameObjectSpawner spawner_{PreDefinedSpawnPools::FlowObjects};
    PooledAssetPtr asset_;
    Ref<FlowObject> flow_;
    std::vector<int> effects_;
};

FlowObjectModule::FlowObjectModule(Creature& owner) : m_Owner(owner) {
    // Creates `enabled`, which SetFlowEnabled and isFlowEnabled dereference without a check.
    BeginLife();
}
// Defaulted here because Follower is complete only in this file, and unique_ptr needs the complete
// type to delete it.
FlowObjectModule::~FlowObjectModule() = default;

void FlowObjectModule::OnDestroy() {
    m_FlowGameObjects.clear();
}
void FlowObjectModule::DestroyFlowObjectByType(FlowType which) {
    m_FlowGameObjects.erase(which);
}
void FlowObjectModule::OnRecycle() {
    // The followers go first; BeginLife then replaces `enabled`, so the next use starts with true.
    m_FlowGameObjects.clear();
    BeginLife();
}

// Returns the table row of the model that has to be loaded, or null if nothing has to be loaded.
const charModelInfo* FlowObjectModule::Begin(FlowType which, int id, int outfitPart) {
    if (!m_Owner.IsOutfitVisible(outfitPart)) {
        DestroyFlowObjectByType(which);
        return nullptr;
    }
    auto shown = m_FlowGameObjects.find(which);
    // A repeated id keeps the followers as they are, even if the caller passes another mode.
    if (shown != m_FlowGameObjects.end() && shown->second.assetID == id) return nullptr;
    // An unknown id is logged and leaves the slot with its present object.
    const charModelInfo* body = ActorModelConfig::GetBodyConfig(id);
    if (body)
        m_FlowGameObjects[which].assetID = id;
    else
        LogError("LoadMainAsset No Config Defined :{}", id);
    return body;
}

void FlowObjectModule::ChangeFlowObject(FlowType which, int id, FlowMode flowMode, int outfitPart) {
    const charModelInfo* body = Begin(which, id, outfitPart);
    if (!body) return;
    const auto* row = FindRow<zhibaomodelconfig>(id);
    if (!row) return LogError("ZhiBaoConfig No Config Defined :{}", id);
    if (row->ModelNum < 1) return;
    Slot& slot = m_FlowGameObjects[which];
    // Destroys the old copies before new ones are requested, so their models are despawned first.
    slot.followers.clear();
    // Spreads the copies evenly around the circle: a ModelNum of 3 gives 0, 120 and 240 degrees.
    for (int i = 0; i < row->ModelNum; ++i)
        slot.followers.push_back(
            std::make_unique<Follower>(*this, *body, which, flowMode, 360.0f / float(row->ModelNum) * float(i)));
}

void FlowObjectModule::ChangeFlagObject(int id, FlowMode flowMode) {
    // An id of 0 changes nothing, so the present flag stays; DestroyFlowObjectByType removes it.
    const charModelInfo* body = id ? Begin(FlowType::Flag, id, eOutfitParts::FLAG) : nullptr;
    if (!body) return;
    Slot& slot = m_FlowGameObjects[FlowType::Flag];
    slot.followers.clear();
    slot.followers.push_back(std::make_unique<Follower>(*this, *body, FlowType::Flag, flowMode, -1.0f));
}

void FlowObjectModule::EnableAll(const bool& isActive) {
    for (auto& [type, slot] : m_FlowGameObjects) SetFlowEnabledWithType(isActive, type);
}
void FlowObjectModule::SetFlowEnabledWithType(bool isActive, FlowType flowType) {
    // Leaves `enabled` untouched, so isFlowEnabled still reports the general state and the next
    // change of that state overrides this one.
    ForEachFlowObject(flowType, [=](FlowObject& flow) { flow.SetEnabledByOwner(isActive); });
}
void FlowObjectModule::SetChat(FlowType which, const std::string& str) {
    // Reaches only loaded objects; the text is not kept for those still loading.
    ForEachFlowObject(which, [&](FlowObject& flow) { flow.SetChat(str); });
}
void FlowObjectModule::SetChatDialogue(FlowType which, const std::string& str, float time) {
    ForEachFlowObject(which, [&](FlowObject& flow) { flow.SetChatDialogue(str, time); });
}

void FlowObjectModule::ForEachFlowObject(FlowType which, const std::function<void(FlowObject&)>& call) {
    // Uses find because operator[] would add an empty slot for a type that has no objects.
    auto shown = m_FlowGameObjects.find(which);
    if (shown == m_FlowGameObjects.end()) return;
    for (auto& follower : shown->second.followers)
        if (follower->flow()) call(*follower->flow());
}

}  // namespace client
