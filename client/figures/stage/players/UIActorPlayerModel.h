// The model of a character preview: a creature of its own with a body and attached parts. If a new body comes from
// another bundle, a new creature is created, and the old one stays visible until the new body has loaded.
#pragma once

#include "client/actor/model/Actor.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/world/EntityLookup.h"

namespace client {

class UIActorScene;

class UIActorPlayerModel : public Component {
public:
    // ---- assigned in the template
    // part of the name of the animator controller that the next loaded body will use
    std::string m_AnimatorControllerNameTag;
    // render layer of the model; if empty, the layer of this component's object
    std::string m_RendererLayerName;
    int m_RendererLOD = 20, m_AnimCullMode = 0;
    bool m_EnableShadow = false, m_EnableFace = true;

    std::function<void(int index, int configID)> onBodyModelChanged;
    std::function<void(int index, int part, int configID)> onAttachmentChanged;

    int index = 0;   // the preview's index in the set
    int bodyID = 0;  // id of the body that ChangeBody() requested last

    void Init(int playerIndex, int layer);

    // ---- body and parts. An id below 1 hides the body or removes the part. Request parts after the model: one from
    // another bundle may drop those of the previous model.
    virtual void ChangeModel(int modelID, int poseID, int animationID, float updateDelta);
    virtual void ChangeBody(int modelID);
    void CheckResource(int modelID);  // recreates the creature if the id differs from the current one
    void LoadAttachment(int part, int id);
    AttachmentSlot* GetAttachmentSlot(int part) const { return m_Actor->GetAttachmentSlot(eBodyParts(part)); }
    void HideAllAttachment(bool hide) { m_Actor->HideAllAttachment(hide); }
    void LoadMount(int id);
    void loadFaBao(int fabaoID) { m_Creature->ChangeLook(eOutfitParts::FABAO, fabaoID); }
    void LoadFromEntityModule(int moduleID, const std::vector<int>& args);
    void ClearResoure() { m_EntityWorld->ClearResoure(); }

    // ---- rendering
    void SetRendererLayer(int layer);
    void SetAnimatorCullingMode(int mode);
    void SetAnimatorControllerNameTag(const std::string& nameTag) { m_AnimatorControllerNameTag = nameTag; }

    // ---- animation
    void SetPose(int poseID) { m_Actor->SetAnimatorPose(poseID, true); }
    void SetAnimation(int animationID) { m_Actor->SetAnimator(animationID, true); }
    void SetAnimationName(const std::string& state) { RunAnimatorWithName(state, 0, true); }
    void RunAnimator(int animationID, int poseID, float updateDelta);
    void RunAnimatorWithName(const std::string& state, int layer, bool reset) {
        m_Actor->RunAnimatorWithName(state, layer, reset);
    }
    // Selects the idle animation. `forceUpdate`: seconds by which the animation is advanced at once; negative: it is
    // updated in the next frame.
    void SetIdleID(float value, float forceUpdate);

    int rendererLayer() const { return m_RendererLayer; }
    ActAvatar* avatar() const { return m_Creature.get(); }
    Actor* actor() const { return m_Actor.get(); }
    AttachmentSlot* bodySlot() const;  // null before the first body has been requested
    Transform* playerRoot() const { return m_PlayerRoot.get(); }
    Transform* actorRoot() const { return m_ActorRoot.get(); }
    bool IsLoadingBody() const;
    bool HasLoadBodyFinish() const { return m_HasLoadBodyFinish; }

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(UIActorPlayerModel, (Component),
                         (m_AnimatorControllerNameTag, m_RendererLayerName, m_RendererLOD, m_AnimCullMode,
                          m_EnableShadow, m_EnableFace, index),
                         (), ())

protected:
    Transform& MakeNode(const char* name, Transform& parent);
    // Let derived classes adapt a newly loaded body or part, before `onBodyModelChanged` or `onAttachmentChanged` is
    // called.
    virtual void DressBody() {}
    virtual void DressPart() {}
    // Despawns the creature. If `destroy` is false, the creature is then set up again, so that it can show another
    // model.
    void ForgetModel(bool destroy);

    Ref<UIActorScene> m_UIActorScene;
    Ref<ActAvatar> m_Creature;
    Ref<Actor> m_Actor, m_OldActor;  // m_OldActor is visible until m_Actor has its body
    Ref<Transform> m_PlayerRoot, m_ActorRoot;
    Ref<Transform> m_BoneRoot;  // root of the body's model
    int m_RendererLayer = 0, m_ModelID = -1;

private:
    void CreateActor();
    void PrepareForDisplay();
    void LoadBody(int modelID);
    void OnBodyModelChanged(AttachmentSlot& slot);
    void OnAttachmentChanged(AttachmentSlot& slot);
    void TellBody(const AttachmentSlot& slot);
    static bool NeedsNewActor(int before, int after);
    static void Drop(Ref<Actor>& actor);

    Ref<EntityLookup> m_EntityWorld;
    bool m_HasLoadBodyFinish = false;
};

}  // namespace client
