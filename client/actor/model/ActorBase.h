// The part of an actor that lower modules use: its body, and callbacks for loading.
#pragma once

#include "client/actor/model/IActorOwner.h"
#include "engine/core/SceneObject.h"

namespace client {

class AttachmentSlot;

// `changeSkeleton`: for the body, whether it has another model now; for parts, always true.
using OnAttachmentSlotLoadFinish = std::function<void(AttachmentSlot& slot, bool changeSkeleton)>;

class ActorBase : public Component {
public:
    using OnUnMountFinish = std::function<void()>;

    Ref<SceneObject> bodyAsset;  // root object of the body; null until the first one has loaded
    Transform* bodyTransform() const { return bodyAsset ? &bodyAsset->transform() : nullptr; }

    IActorOwner* owner() const { return m_Owner.get(); }
    void SetBodyLoadCallback(OnAttachmentSlotLoadFinish body, OnAttachmentSlotLoadFinish part) {
        bodyChangeCallback = std::move(body);
        partChangeCallback = std::move(part);
    }
    // Callbacks for mounting and dismounting. If there is a callback for dismounting, it must hide the mount itself.
    void SetMountLoadCallBack(OnAttachmentSlotLoadFinish callback) { mountCallBack = std::move(callback); }
    void SetUnMountallBack(OnUnMountFinish callback) { unMountCallBack = std::move(callback); }

    int runtimeRendererLayer() const { return m_RuntimeRendererLayer; }
    virtual void InitializeRendererLayer(int layer) { m_RuntimeRendererLayer = layer; }

    BOOST_DESCRIBE_CLASS(ActorBase, (Component), (), (), ())

protected:
    int m_RuntimeRendererLayer = 0;  // the layer applied last
    OnAttachmentSlotLoadFinish bodyChangeCallback, partChangeCallback, mountCallBack;
    OnUnMountFinish unMountCallBack;
    Ref<IActorOwner> m_Owner;
};

}  // namespace client
