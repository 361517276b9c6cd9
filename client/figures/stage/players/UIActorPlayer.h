// Shows a character or another model on the 3D stage for UI windows (UIActorScene), for example the local player, an
// outfit with a background, a mount, or a skill.
//
//     UIActorPlayer& hero = scene.CreatePlayer(0, scene.rendererLayer(), 0);
//     hero.ChangeModel(1001, 0, 0, 0);
//     hero.LoadTable("stage/table.ab");
//     hero.LoadParentNode(2001, "Saddle");                           // carried by another model
//
// Its features are split into base classes, one for each file:
//
//     UIActorPlayerModel > UIActorPlayerEffects > UIActorPlayerTurning > UIActorPlayerSkills > UIActorPlayer
#pragma once

#include "client/figures/stage/StagePiece.h"
#include "client/figures/stage/players/UIActorPlayerSkills.h"

namespace client {

class UIActorPlayerLoader;

class UIActorPlayer : public UIActorPlayerSkills {
public:
    enum class LoadType { tableNode = 0, fbgNode = 1, parentNode = 2, model = 3, effect = 4, max = 5 };

    Ref<Transform> m_StageRoot, m_FBGRoot;  // parent objects of this character's stage and of the outfit's background
    Ref<SceneObject> m_Stage;
    std::function<void(LoadType placed)> onNodeLoad;
    std::shared_ptr<UIActorPlayerLoader> loader;  // loads several parts with one callback at the end
    bool controlWaterStep = false;                // controls the ripples in the water below

    // ---- furniture (the "table") and background of the preview, and another model that carries this one
    void LoadTable(const std::string& assetbundleName);
    void UnloadTable() { table_.Unload(); }
    void ShowTable(bool show) { m_TableRoot->sceneObject().SetActive(show); }
    void SetTableOffset(const Vec3& v3) { m_TableRoot->SetLocalPosition(v3); }
    void SetTableOffset(const Vec3& v3, float rotationX, float rotationY, float rotationZ);
    void SetTableRotation(const Vec3& v3) { m_TableRoot->SetLocalEulerAngles(v3); }
    void SetTableScale(const Vec3& v3) { m_TableRoot->SetLocalScale(v3); }
    void LoadFashionBG(const std::string& assetbundleName);
    void SetFBGOffset(const Vec3& v3, float rotationX, float rotationY, float rotationZ);
    // These find a child of `parent` by the name of the template that it was created from. ChangeTableStateByName shows
    // or hides the child. CheckTableByName hides it and makes it this preview's piece of furniture, in place of one
    // that LoadTable loads.
    static void ChangeTableStateByName(const std::string& objName, const Transform& parent, bool trigger);
    bool CheckTableByName(const std::string& objName, const Transform& parent);

    // Lets another model carry this one, at one of the other model's nodes. Returns true if the other model is already
    // the one with `parentID`; it isn't loaded again then. With a `parentID` of 0, removes the other model.
    virtual bool LoadParentNode(int parentID, const std::string& childNodeName);

    void ShowStage(bool show);
    void ApplyStage();
    void DestoryStage();
    void DestorySelf();

    // ---- position and rotation
    void SetPlayerOffset(const Vec3& v3) { transform().SetLocalPosition(v3); }
    void SetPlayerRotation(const Vec3& rotation) { transform().SetLocalEulerAngles(rotation); }
    void ResetTransform() { transform().SetLocal({}, {}, Vec3::one); }
    void SetPlayerRootRotation(const Vec3& rotation) { m_PlayerRoot->SetLocalEulerAngles(rotation); }
    // `rootName` must be "PlayerRoot"; other names are ignored.
    void SetRootLocalTransform(const std::string& rootName, const Vec3& pos, const Vec3& rot, const Vec3& scale);

    // ---- visibility
    void ShowPlayer(bool show);
    void ShowPlayerNotClearEff(bool show);
    void ShowActor(bool show);
    void UnloadModel(bool destroy);
    void Unload(bool destroy);
    void UnloadWithBackgrounds(bool destroy);

    bool IsLoading(LoadType node) const;
    Transform* tableRoot() const { return m_TableRoot.get(); }
    SceneObject* tableObject() const { return table_.object(); }
    // Returns the id of the model that carries this one, or is being loaded to do so; 0 if there is none.
    int parentObjectID() const { return parent_.hasFailed() ? 0 : m_ParentObjectID; }
    const std::string& tableBundleName() const { return m_TableBundleName; }
    const std::string& fbgBundleName() const { return m_FBGBundleName; }

    void ChangeBody(int modelID) override;
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(UIActorPlayer, (UIActorPlayerSkills), (m_StageRoot, m_FBGRoot, m_Stage), (), ())

protected:
    void DressBody() override;

private:
    void Tell(LoadType placed) const;
    void FollowCarrier();
    void ScaleWater(bool up);

    Ref<Transform> m_TableRoot;
    StagePiece table_, background_, parent_;
    std::string m_TableBundleName, m_FBGBundleName;
    int m_ParentObjectID = 0;
    // name of the node in the model `parent_` that this preview's model follows; empty: the root of `parent_`
    std::string m_ChildNodeName;
};

}  // namespace client
