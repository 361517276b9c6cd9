// What everybody may know of an actor: the body that it shows, and who hears of its loads.
#pragma once

#include "client/actor/model/IActorOwner.h"
#include "engine/core/SceneObject.h"

namespace client {

class AttachmentSlot;

// With a body `changeSkeleton` tells that it is another model; with a part it is always true.
using OnAttachmentSlotLoadFinish = std::function<void(AttachmentSlot& slot, bool changeSkeleton)>;

class ActorBase : public Component {
public:
    using OnUnMountFinish = std::function<void()>;

    Ref<SceneObject> bodyAsset;  // the body's root object; none until one has come
    Transform* bodyTransform() const { return bodyAsset ? &bodyAsset->transform() : nullptr; }

    IActorOwner* owner() const { return m_Owner.get(); }
    void SetBodyLoadCallback(OnAttachmentSlotLoadFinish body, OnAttachmentSlotLoadFinish part) {
        bodyChangeCallback = std::move(body);
        partChangeCallback = std::move(part);
    }
    // It sits on its mount; it has got off. Who asks for the second hides the mount itself.
    void SetMountLoadCallBack(OnAttachmentSlotLoadFinish callback) { mountCallBack = std::move(callback); }
    void SetUnMountallBack(OnUnMountFinish callback) { unMountCallBack = std::move(callback); }

    int runtimeRendererLayer() const { return m_RuntimeRendererLayer; }
    virtual void InitializeRendererLayer(int layer) { m_RuntimeRendererLayer = layer; }

    BOOST_DESCRIBE_CLASS(ActorBase, (Component), (), (), ())

protected:
    int m_RuntimeRendererLayer = 0;  // the last one applied
    OnAttachmentSlotLoadFinish bodyChangeCallback, partChangeCallback, mountCallBack;
    OnUnMountFinish unMountCallBack;
    Ref<IActorOwner> m_Owner;
};

}  // namespace client
