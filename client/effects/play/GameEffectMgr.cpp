#include "client/effects/play/GameEffectMgr.h"

#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/effects/material/MaterialGroupSwitcher.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IdleEffectGroupData.h"
#include "client/effects/play/SortOrderedRenderAgent.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/tables/SharedTable.h"

namespace client {

GameEffectMgr& GameEffectMgr::Create() {
    SceneObject& owner = SceneObject::Create("[Runtime]GameEffectMgr");
    owner.KeepAcrossScenes();
    GameEffectMgr& manager = owner.AddComponent<GameEffectMgr>();
    // The locator has a non-owning pointer: the scene owns components.
    EffectSystemLocator::effectManager = {std::shared_ptr<void>(), &manager};
    IEffectAssets::current = EffectSystemLocator::effectManager;
    return manager;
}

void GameEffectMgr::Awake() {
    SharedSingletonBehaviour::Awake();
    sEffectTag = 0;
}

void GameEffectMgr::OnDestroy() {
    PlinthConfigLookup::WithdrawTable(scriptRows);
    StopAllEffect();
    m_CollectEffectList.clear();
    if (EffectSystemLocator::effectManager.get() == this)
        EffectSystemLocator::effectManager = std::make_shared<IEffectManager>();
    if (IEffectAssets::current.get() == this) IEffectAssets::current = std::make_shared<IEffectAssets>();
    SharedSingletonBehaviour::OnDestroy();
}

void GameEffectMgr::LoadConfigs() {
    // Reads the effect table and the models' permanent effects separately: if one file is damaged, the other is still
    // read.
    auto guarded = [](const char* what, auto read) {
        try {
            read();
        } catch (const std::exception& e) {
            LogException(e, what);
        }
    };
    guarded("the effect table", [&] { effectInfoDict.ReadAll(); });
    guarded("the effects of models", [&] { IdleEffectGroupData::ReadData(effectInfoDict); });
    PlinthConfigLookup::OfferTable(PlinthConfigLookup::WritableDataType::effectConfig, scriptRows);
}
void GameEffectMgr::EffectTable::Reload() {
    RawDataIntDictionary<EffectInfo>::Reload();
    IdleEffectGroupData::ReadData(*this);
}

void GameEffectMgr::StartupApplication() {
    if (TransformPool* pool = EffectSystemLocator::world->GetEffectObjectPool()) pool->TRPoolTransform = &transform();
}

// ---- finding effects

std::vector<GameEffectMgr::Entry>::const_iterator GameEffectMgr::Find(int handle) const {
    return std::lower_bound(effList.begin(), effList.end(), handle,
                            [](const Entry& each, int sought) { return each.handle < sought; });
}
EffectObjectBase* GameEffectMgr::FindEffect(int handle) const {
    const auto found = Find(handle);
    return found != effList.end() && found->handle == handle ? found->effect.get() : nullptr;
}
void GameEffectMgr::ClearEffectHandle(int handle) {
    const auto found = Find(handle);
    if (found != effList.end() && found->handle == handle) effList.erase(found);
}
void GameEffectMgr::ForEach(const std::function<void(EffectObjectBase&)>& call) const {
    const int last = sEffectTag;
    for (auto at = effList.begin(); at != effList.end() && at->handle <= last;) {
        const int handle = at->handle;
        if (EffectObjectBase* effect = at->effect.get()) call(*effect);
        at = Find(handle + 1);
    }
}

EffectObjectBase* GameEffectMgr::FindEffectByUserID(const IObjectLookupItem& item, const std::string& guid, int index) {
    const std::string userID = EffectSystemLocator::GenerateUserID(item, guid, index);
    for (const Entry& each : effList)
        if (each.effect && each.effect->userID == userID) return each.effect.get();
    return nullptr;
}

const EffectInfo* GameEffectMgr::GetEffectInfo(int effectID) {
    return effectInfoDict.Get(effectID);
}

int GameEffectMgr::CountEffectByGroupID(const std::string& groupID) const {
    int count = 0;
    for (const auto& [handle, effect] : effList) count += !groupID.empty() && effect && effect->groupID == groupID;
    return count;
}

void GameEffectMgr::ToStringBuilder(std::string& sb) const {
    sb += "GameEffectMgrs.m_CacheEffectIDs\n";
    for (const auto& [id, option] : m_CacheEffectIDs) sb += fmt::format("\t{}\n", id);
    sb += "GameEffectMgrs.effList\n";
    for (const auto& [handle, effect] : effList)
        sb += fmt::format("\t{} : {}\n", handle, effect && effect->effectInfo ? effect->effectInfo->id : 0);
}

// ---- playing effects

void GameEffectMgr::Enter(EffectObjectBase& effect) {
    effect.m_Handle = ++sEffectTag;
    effList.push_back({effect.m_Handle, &effect});
}

EffectObject& GameEffectMgr::NewObject(bool isPoolable) {
    auto make = [this](int) { return &SceneObject::Create("EffectObject", &transform()).AddComponent<EffectObject>(); };
    TransformPool* pool = isPoolable ? EffectSystemLocator::world->GetEffectObjectPool() : nullptr;
    EffectObject& effect = pool ? *pool->Spawn<EffectObject>(0, make) : *make(0);
    effect.userID.clear();
    Enter(effect);
    if (m_IsCollect) m_CollectEffectList.push_back(effect.Handle());
    return effect;
}

void GameEffectMgr::Spawn(EffectObjectBase& effect, const std::string& pool, const std::string& bundle,
                          const std::string& asset, int materialGroupID, Priority priority) {
    AssetPoolLoader::SpawnGameObject(pool, bundle, asset,
                                     [handle = effect.Handle(), materialGroupID](const PooledAssetPtr& spawned) {
                                         if (Instance())
                                             Instance()->OnSpawnAssetFinish(handle, materialGroupID, spawned);
                                         else if (spawned)
                                             spawned->Despawn();
                                     },
                                     {priority, syncLoadFlag});
}

bool GameEffectMgr::PlayEffect(EffectObjectBase& effect, const EffectInfo& info, int layer, LifeTimeType eventType,
                               Priority priority, const std::string& spawnPoolName) {
    effect.effectInfo = &info;
    effect.renderLayer = layer;
    effect.particleLifeEndEventType = eventType;
    effect.SetCurrentLifetime(info.lifetime);
    Spawn(effect, spawnPoolName.empty() ? poolname : spawnPoolName, effect.assetbundleName, info.assetName,
          info.materialGroupID, priority);
    return true;
}

bool GameEffectMgr::PlayEffect(EffectObject*& obj, int effectID, int LODLevel, int layer, LifeTimeType eventType,
                               Priority priority, const std::string& spawnPoolName) {
    obj = nullptr;
    const EffectInfo* info = effectID > 0 ? AllocEffectObject(effectID, true, LODLevel, obj) : nullptr;
    if (!info) return false;
    const std::shared_ptr<EffectPtr> life = obj->ThisWeakPtr();
    PlayEffect(*obj, *info, layer, eventType, priority, spawnPoolName);
    if (!life->IsVaild()) obj = nullptr;  // the effect ended during the call
    return obj;
}

void GameEffectMgr::OnSpawnAssetFinish(int handle, int materialGroupID, const PooledAssetPtr& asset) {
    EffectObjectBase* effect = FindEffect(handle);
    if (!effect) {
        if (asset) asset->Despawn();  // the effect has ended meanwhile
    } else if (asset) {
        if (auto* group = materialGroupID > 0 ? asset->gameObject().GetComponent<MaterialGroupSwitcher>() : nullptr)
            group->Apply(materialGroupID);
        // The renderers of an effect in a window must be sorted between the window's own graphics.
        if (effect->GetComponent<SortOrderedRenderAgent>()) SortOrderedRenderAgent::ReorderAll();
        effect->SpawnAssetFinish(handle, asset);
    } else {
        effect->DestroyEffect();
    }
}

// ---- effects in windows and on objects

EffectObject* GameEffectMgr::PlayUIEffect(int effectID, Transform& parent, Placement placement, LifeTimeType eventType,
                                          Priority priority, int layer) {
    EffectObject* effect = nullptr;
    const EffectInfo* info = AllocEffectObject(effectID, false, EffectSystemLocator::globalEffectLOD(), effect);
    if (!info) return nullptr;
    effect->transform().SetParent(&parent, placement);
    effect->transform().SetLocalPosition(Vec3::zero);
    if (!effect->GetComponent<SortOrderedRenderAgent>())
        effect->sceneObject().AddComponent<SortOrderedRenderAgent>(
            [](SortOrderedRenderAgent& agent) { agent.isUIEffect = true; });
    const std::shared_ptr<EffectPtr> life = effect->ThisWeakPtr();
    PlayEffect(*effect, *info, layer, eventType, priority, UIPool);
    return life->IsVaild() ? effect : nullptr;
}

EffectObject* GameEffectMgr::PlayUIEffectEx(int effectID, Transform& parent, const std::string& sortLayerID,
                                            int sortOrder, int layer, LifeTimeType eventType, Priority priority) {
    EffectObject* effect = nullptr;
    const EffectInfo* info = AllocEffectObject(effectID, false, EffectSystemLocator::globalEffectLOD(), effect);
    if (!info) return nullptr;
    effect->SetSortOrder(sortLayerID, sortOrder, layer);
    effect->transform().SetParent(&parent);
    effect->transform().SetLocalPosition(Vec3::zero);
    const std::shared_ptr<EffectPtr> life = effect->ThisWeakPtr();
    PlayEffect(*effect, *info, layer, eventType, priority, UIPool);
    return life->IsVaild() ? effect : nullptr;
}

void GameEffectMgr::AttachEffect(EffectObjectBase& effect, SceneObject* go, const Vec3& position,
                                 const std::string& hardPointName) {
    if (!go) return;
    if (!(position.x == 0 && position.y == 0 && position.z == 0)) effect.transform().SetPosition(position);
    Transform* parent = hardPointName.empty() ? &go->transform() : go->transform().Find(hardPointName);
    if (parent) effect.transform().SetParent(parent, Placement::Local);
}

bool GameEffectMgr::SpawnAndAttachEffect(int effectID, int LODLevel, SceneObject& parent, const Vec3& position,
                                         const std::string& hardPointName, EffectObject*& obj) {
    if (!IEffectManager::PlayEffect(obj, effectID, LODLevel, Vec3::zero, parent.layer())) return false;
    AttachEffect(*obj, &parent, position, hardPointName);
    return true;
}

void GameEffectMgr::ApplyLocalTransform(int effectID, Transform& trans) {
    const EffectInfo* info = GetEffectInfo(effectID);
    if (!info) return;
    const auto &place = info->localPosition, &turn = info->localRotation;
    if (place.size() >= 3) trans.SetLocalPosition({place[0], place[1], place[2]});
    if (turn.size() >= 3) trans.SetLocalEulerAngles({turn[0], turn[1], turn[2]});
}

// ---- ending effects

void GameEffectMgr::StopEffect(int handle) {
    if (EffectObjectBase* effect = FindEffect(handle)) effect->DestroyEffect();
}
void GameEffectMgr::StopEffect(int handle, float delay) {
    StartSequence(StopLater(handle, delay));
}
Sequence GameEffectMgr::StopLater(int handle, float delay) {
    co_await Seconds(delay);
    StopEffect(handle);
}
void GameEffectMgr::StopAllEffect() {
    ForEach([](EffectObjectBase& effect) { effect.DestroyEffect(); });
}
void GameEffectMgr::SleepEffect(int handle) {
    if (EffectObjectBase* effect = FindEffect(handle)) effect->RequestSleep(true);
}
void GameEffectMgr::SleepEffect(int handle, Transform& parentNode) {
    EffectObjectBase* effect = FindEffect(handle);
    if (!effect) return;
    effect->transform().SetParent(&parentNode);
    effect->RequestSleep(true);
}

void GameEffectMgr::SetEffectGroupID(int handle, const std::string& groupID) {
    EffectObjectBase* effect = groupID.empty() ? nullptr : FindEffect(handle);
    if (effect) effect->groupID = groupID;
}
void GameEffectMgr::StopEffectByGroupID(const std::string& groupID) {
    if (groupID.empty()) return;
    ForEach([&](EffectObjectBase& effect) {
        if (effect.groupID == groupID) effect.DestroyEffect();
    });
}

void GameEffectMgr::CollectEffect(bool collect) {
    m_IsCollect = collect;
    const std::vector<int> collected = std::exchange(m_CollectEffectList, {});
    if (!collect)
        for (int handle : collected) StopEffect(handle);
}

}  // namespace client
