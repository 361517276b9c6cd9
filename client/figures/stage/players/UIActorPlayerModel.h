// The figure of one player in a window: a private creature with a body and parts. A body from another bundle comes on a
// new creature, and the old one stays to be seen until it stands.
#pragma once

#include "client/actor/model/Actor.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/world/EntityLookup.h"

namespace client {

class UIActorScene;

class UIActorPlayerModel : public Component {
public:
    // ---- from the template
    std::string m_AnimatorControllerNameTag;  // for the next body
    std::string m_RendererLayerName;          // none: the template's own layer
    int m_RendererLOD = 20, m_AnimCullMode = 0;
    bool m_EnableShadow = false, m_EnableFace = true;

    std::function<void(int index, int configID)> onBodyModelChanged;
    std::function<void(int index, int part, int configID)> onAttachmentChanged;

    int index = 0;   // in its scene
    int bodyID = 0;  // asked of ChangeBody last

    void Init(int playerIndex, int layer);

    // ---- body and parts. An id below 1 hides, or takes off.
    virtual void ChangeModel(int modelID, int poseID, int animationID, float updateDelta);
    virtual void ChangeBody(int modelID);
    void CheckResource(int modelID);  // another one begins from nothing
    void LoadAttachment(int part, int id);
    AttachmentSlot* GetAttachmentSlot(int part) const { return m_Actor->GetAttachmentSlot(eBodyParts(part)); }
    void HideAllAttachment(bool hide) { m_Actor->HideAllAttachment(hide); }
    void LoadMount(int id);
    void loadFaBao(int fabaoID) { m_Creature->ChangeLook(eOutfitParts::FABAO, fabaoID); }
    void LoadFromEntityModule(int moduleID, const std::vector<int>& args);
    void ClearResoure() { m_EntityWorld->ClearResoure(); }

    // ---- how it is drawn
    void SetRendererLayer(int layer);
    void SetAnimatorCullingMode(int mode);
    void SetAnimatorControllerNameTag(const std::string& nameTag) { m_AnimatorControllerNameTag = nameTag; }

    // ---- what it does
    void SetPose(int poseID) { m_Actor->SetAnimatorPose(poseID, true); }
    void SetAnimation(int animationID) { m_Actor->SetAnimator(animationID, true); }
    void SetAnimationName(const std::string& state) { RunAnimatorWithName(state, 0, true); }
    void RunAnimator(int animationID, int poseID, float updateDelta);
    void RunAnimatorWithName(const std::string& state, int layer, bool reset) {
        m_Actor->RunAnimatorWithName(state, layer, reset);
    }
    void SetIdleID(float value, float forceUpdate);  // below 0: with the next frame

    int rendererLayer() const { return m_RendererLayer; }
    ActAvatar* avatar() const { return m_Creature.get(); }
    Actor* actor() const { return m_Actor.get(); }
    AttachmentSlot* bodySlot() const;  // none before the first body was asked for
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
    // A new body stands, a new part; before anybody else hears of it.
    virtual void DressBody() {}
    virtual void DressPart() {}
    // The creature goes, and comes back as if it were new.
    void ForgetModel(bool destroy);

    Ref<UIActorScene> m_UIActorScene;
    Ref<ActAvatar> m_Creature;
    Ref<Actor> m_Actor, m_OldActor;  // the second until the first has its body
    Ref<Transform> m_PlayerRoot, m_ActorRoot;
    Ref<Transform> m_BoneRoot;  // of the body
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
