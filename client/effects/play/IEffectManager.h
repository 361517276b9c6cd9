// What the rest of the client asks of the effects, through EffectSystemLocator. Without a manager nothing is played.
//
//     EffectObject* spark = nullptr;
//     if (EffectSystemLocator::effectManager->PlayEffect(spark, 12, lod, hand.position(), layer))
//         spark->SetLocalScale(...);
//
// Keep the effect's Handle() or ThisWeakPtr(), never the object. A handle never comes again.
#pragma once

#include "client/assets/IEffectAssets.h"
#include "client/assets/bundles/AssetRef.h"
#include "client/assets/patch/PriorityData.h"
#include "client/effects/play/EffectObjectBase.h"

namespace client {

class EffectObject;
class IObjectLookupItem;

class IEffectManager : public IEffectAssets {
public:
    using Priority = eABLoadPriority;

    // What plays
    virtual int EffectObjectCount() const { return 0; }
    virtual EffectObjectBase* FindEffect(int handle) const { return nullptr; }
    // By whom it was played for; see EffectSystemLocator::GenerateUserID.
    virtual EffectObjectBase* FindEffectByUserID(const IObjectLookupItem& item, const std::string& guid, int index) {
        return nullptr;
    }
    virtual const EffectInfo* GetEffectInfo(int effectID) { return nullptr; }

    // To play: in one step, or a free object first, which the caller places. Nothing is played for an unknown effect,
    // for one whose bundle isn't here yet (its download begins), and at a level of detail that doesn't show it.
    virtual const EffectInfo* AllocEffectObject(int effectID, bool isPoolable, int LODLevel, EffectObject*& obj) {
        obj = nullptr;
        return nullptr;
    }
    virtual bool PlayEffect(EffectObjectBase& effect, const EffectInfo& info, int layer, LifeTimeType eventType,
                            Priority priority, const std::string& spawnPoolName = {}) {
        return false;
    }
    virtual bool PlayEffect(EffectObject*& obj, int effectID, int LODLevel, int layer = 0,
                            LifeTimeType eventType = LifeTimeType::Once, Priority priority = Priority::eBelowNormal,
                            const std::string& spawnPoolName = {}) {
        obj = nullptr;
        return false;
    }
    bool PlayEffect(EffectObject*& obj, int effectID, int LODLevel, const Vec3& position, int layer = 0,
                    LifeTimeType eventType = LifeTimeType::Once, Priority priority = Priority::eBelowNormal);
    bool PlayEffect(EffectObject*& obj, int effectID, int LODLevel, const Vec3& position, const Quat& rotation,
                    int layer = 0, LifeTimeType eventType = LifeTimeType::Once,
                    Priority priority = Priority::eBelowNormal);
    // In windows. The first keeps the order of the window's parts, the second has its own.
    virtual EffectObject* PlayUIEffect(int effectID, Transform& parent, Placement placement, LifeTimeType eventType,
                                       Priority priority, int layer) {
        return nullptr;
    }
    virtual EffectObject* PlayUIEffectEx(int effectID, Transform& parent, const std::string& sortLayerID, int sortOrder,
                                         int layer, LifeTimeType eventType, Priority priority) {
        return nullptr;
    }
    // On an object, at a named place below it; `position` is the offset there.
    virtual void AttachEffect(EffectObjectBase& effect, SceneObject* go, const Vec3& position,
                              const std::string& hardPointName) {}
    virtual bool SpawnAndAttachEffect(int effectID, int LODLevel, SceneObject& parent, const Vec3& position,
                                      const std::string& hardPointName, EffectObject*& obj) {
        obj = nullptr;
        return false;
    }

    // To end: at once, or fading.
    virtual void StopEffect(int handle) {}
    virtual void StopEffect(int handle, float delay) {}
    virtual void StopAllEffect() {}
    virtual void SleepEffect(int handle) {}
    virtual void SleepEffect(int handle, Transform& parentNode) {}
    virtual void SetEffectGroupID(int handle, const std::string& groupID) {}
    virtual void StopEffectByGroupID(const std::string& groupID) {}
    virtual int CountEffectByGroupID(const std::string& groupID) const { return 0; }
    // Off, it stops all that was played since it was switched on.
    virtual void CollectEffect(bool collect) {}

    virtual void ApplyLocalTransform(int effectID, Transform& trans) {}

    // For effects themselves
    virtual void Detaching(Transform& tr) {}
    virtual void ClearEffectHandle(int handle) {}
    virtual void ToStringBuilder(std::string& sb) const {}
};

}  // namespace client
