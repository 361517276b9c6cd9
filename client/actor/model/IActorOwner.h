// What an actor needs to know from its owner: a creature, a character preview, or an actor in a cut-scene.
#pragma once

#include "client/actor/model/PoseHeightOffset.h"

namespace engine {
class Transform;
}

namespace client {

class EntityLODSettingData;

class IActorOwner {
public:
    // An owner with the default values below.
    static IActorOwner& Nobody();

    virtual bool StateIsMoving() const { return false; }  // true: walking
    virtual bool IsVisible() const { return true; }
    virtual int entityRenderLayer() const { return 0; }
    virtual void SetEntityRenderLayer(int layer) {}
    virtual int skinQuality() const { return 0; }
    // The level of detail of the model. Null: best quality.
    virtual const EntityLODSettingData* lodSetting() const { return nullptr; }
    virtual int materialKeywordHash() const { return 0; }  // keyword to enable in all materials; 0: no keyword
    virtual std::string tag() const { return {}; }         // tag for objects with an animator; empty: unchanged

    // Whether a separate face model is shown on the body.
    virtual bool supportFaceModel() const { return false; }
    virtual void SetSupportFaceModel(bool value) {}
    virtual bool isFaceModelVisible() const { return false; }
    virtual void SetIsFaceModelVisible(bool value) {}
    // Returns the face bundle to use instead of the one in the table row; empty: the row's bundle is used.
    virtual const std::string& customFaceAssetBundleName() const;

    // Called when the actor mounts. Returns true if the owner loads the mount itself, with
    // Actor::MountActorLoadMainAsset.
    virtual bool OnMountActorLoadMount(int id, int loadedID) { return false; }
    virtual void SetPosHeightOffset(const PoseHeightOffset& heightOffset) {}
    // Called before one of the models is removed, together with all effects on it. Effects that should stay must be
    // moved to another model now.
    virtual void OnModelGoes() {}
    // Finds nodes outside the actor's model.
    virtual bool FindAttachNode(const std::string& nodeName, Transform*& node) {
        node = nullptr;
        return false;
    }

protected:
    ~IActorOwner() = default;
};

}  // namespace client
