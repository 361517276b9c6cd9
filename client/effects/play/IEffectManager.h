// The interface through which the rest of the client plays effects; see EffectSystemLocator. This default
// implementation plays nothing.
//
//     EffectObject* spark = nullptr;
//     if (EffectSystemLocator::effectManager->PlayEffect(spark, 12, lod, hand.position(), layer))
//         spark->SetLocalScale(...);
//
// Keep the effect's Handle() or ThisWeakPtr(), never a pointer to the object. Handles are not reused.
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

    // ---- finding effects
    virtual int EffectObjectCount() const { return 0; }
    virtual EffectObjectBase* FindEffect(int handle) const { return nullptr; }
    // Finds an effect by the arguments with which its userID was built: EffectSystemLocator::GenerateUserID.
    virtual EffectObjectBase* FindEffectByUserID(const IObjectLookupItem& item, const std::string& guid, int index) {
        return nullptr;
    }
    virtual const EffectInfo* GetEffectInfo(int effectID) { return nullptr; }

    // ---- playing effects: in one step, or with AllocEffectObject first, so that the caller can place the object.
    // Nothing is played if the effect is unknown, if its bundle isn't on the device yet (its download begins), or if it
    // isn't shown at this level. `LODLevel` runs from 0 (lowest quality) to 3 (best); see AssetBundleNameLOD.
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
    // Play an effect in a window. PlayUIEffect draws it at its place in the order of the window's hierarchy,
    // PlayUIEffectEx in the given sorting layer and order.
    virtual EffectObject* PlayUIEffect(int effectID, Transform& parent, Placement placement, LifeTimeType eventType,
                                       Priority priority, int layer) {
        return nullptr;
    }
    virtual EffectObject* PlayUIEffectEx(int effectID, Transform& parent, const std::string& sortLayerID, int sortOrder,
                                         int layer, LifeTimeType eventType, Priority priority) {
        return nullptr;
    }
    // Attach an effect to an object, or to the object's child named `hardPointName`. `position` is the effect's offset
    // from there; a zero vector keeps the effect's current local position.
    virtual void AttachEffect(EffectObjectBase& effect, SceneObject* go, const Vec3& position,
                              const std::string& hardPointName) {}
    virtual bool SpawnAndAttachEffect(int effectID, int LODLevel, SceneObject& parent, const Vec3& position,
                                      const std::string& hardPointName, EffectObject*& obj) {
        obj = nullptr;
        return false;
    }

    // ---- ending effects: Stop ends them immediately, Sleep lets them fade out
    virtual void StopEffect(int handle) {}
    virtual void StopEffect(int handle, float delay) {}
    virtual void StopAllEffect() {}
    virtual void SleepEffect(int handle) {}
    virtual void SleepEffect(int handle, Transform& parentNode) {}
    virtual void SetEffectGroupID(int handle, const std::string& groupID) {}
    virtual void StopEffectByGroupID(const std::string& groupID) {}
    virtual int CountEffectByGroupID(const std::string& groupID) const { return 0; }
    // `true` starts to collect the effects that are played; `false` stops all collected ones.
    virtual void CollectEffect(bool collect) {}

    virtual void ApplyLocalTransform(int effectID, Transform& trans) {}

    // ---- called by the effects
    virtual void Detaching(Transform& tr) {}
    virtual void ClearEffectHandle(int handle) {}
    virtual void ToStringBuilder(std::string& sb) const {}
};

}  // namespace client
