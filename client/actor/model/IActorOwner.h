// What an actor asks of whom it shows: a creature, a preview in a window, somebody in a cut-scene.
#pragma once

#include "client/actor/model/PoseHeightOffset.h"

namespace engine {
class Transform;
}

namespace client {

class EntityLODSettingData;

class IActorOwner {
public:
    // Answers as below.
    static IActorOwner& Nobody();

    virtual bool StateIsMoving() const { return false; }  // whether it walks or stands
    virtual bool IsVisible() const { return true; }
    virtual int entityRenderLayer() const { return 0; }
    virtual void SetEntityRenderLayer(int layer) {}
    virtual int skinQuality() const { return 0; }
    // None: everything at its best.
    virtual const EntityLODSettingData* lodSetting() const { return nullptr; }
    virtual int materialKeywordHash() const { return 0; }  // a switch for all its materials; 0 for none
    virtual std::string tag() const { return {}; }         // for objects that bring animations; empty leaves them

    // A face of its own on top of the body.
    virtual bool supportFaceModel() const { return false; }
    virtual void SetSupportFaceModel(bool value) {}
    virtual bool isFaceModelVisible() const { return false; }
    virtual void SetIsFaceModelVisible(bool value) {}
    // In place of the one that the table names; empty for that one.
    virtual const std::string& customFaceAssetBundleName() const;

    // True when it loads its mount itself, through Actor::MountActorLoadMainAsset.
    virtual bool OnMountActorLoadMount(int id, int loadedID) { return false; }
    virtual void SetPosHeightOffset(const PoseHeightOffset& heightOffset) {}
    // One of its models is about to end, and all effects on it: what shall stay moves over to the others now.
    virtual void OnModelGoes() {}
    // Hang points that lie outside of the model.
    virtual bool FindAttachNode(const std::string& nodeName, Transform*& node) {
        node = nullptr;
        return false;
    }

protected:
    ~IActorOwner() = default;
};

}  // namespace client
