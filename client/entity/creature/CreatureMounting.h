// Riding: mounts that a creature sits on, and creatures that carry each other at named points.
#pragma once

#include "client/entity/creature/CreatureHUD.h"

namespace client {

class TransformHook;

class CreatureMounting : public CreatureHUD {
public:
    LATER virtual bool IsRiding() const { return false; }
    LATER virtual bool IsBoating() const { return false; }
    LATER virtual bool IsMounting() const { return false; }
    LATER virtual void Mount(int id) {}
    LATER void UnMount(bool isRestoreWeanpon) {}
    LATER virtual void MountByAttribute(int oldValue) {}
    LATER virtual void MountInternal(int id) {}
    LATER virtual void UnMountInternal(bool isRestoreWeanpon) {}
    LATER void ShowMount(bool show) {}
    LATER void OnMountCallback(AttachmentSlot& slot, bool changeSkeleton) {}
    LATER void OnUnMountCallback() {}
    LATER void MountActorLoadMainAsset(int id, bool unMountOldFirst) {}
    LATER void MountActorLoadAttachment(int partID, int id) {}
    LATER void PlayMountAnimation() {}
    LATER bool HasAttachmentPoint(const std::string& HPName, bool isMount) const { return false; }
    LATER bool FindTransform(const std::string& HPName, Transform*& found) { return found = nullptr, false; }

    LATER bool Hook(int srcActionID, ICreature& dst, int dstActionID, const std::string& HP) { return false; }
    LATER bool Hook(int srcActionID, int dstID, int dstActionID, const std::string& HP) { return false; }
    LATER bool UnHook(int srcActionID, int dstActionID, const std::string& HP) { return false; }
    LATER void UnHookAll(int srcActionID, int dstActionID) {}
    LATER void OnLostTransformHook(int id, int flag) {}

    BOOST_DESCRIBE_CLASS(CreatureMounting, (CreatureHUD), (), (), ())
};

}  // namespace client
