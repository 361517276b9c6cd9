// One figure in a window: a hero, his clothes before a background, a mount, somebody who shows a skill.
//
//     UIActorPlayer& hero = scene.CreatePlayer(0, false, 0);        // from a template
//     hero.ChangeModel(1001, 0, 0, 0);
//     hero.LoadTable("stage/table.ab");
//     hero.LoadParentNode(2001, "Saddle");                           // another model carries him
//
// What it can do lies in layers, each in a file of its own:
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

    Ref<Transform> m_StageRoot, m_FBGRoot;  // where its stage and the background of its clothes stand
    Ref<SceneObject> m_Stage;
    std::function<void(LoadType placed)> onNodeLoad;
    std::shared_ptr<UIActorPlayerLoader> loader;  // for who wants to load much at once
    bool controlWaterStep = false;                // the water below answers to it

    // ---- what stands with it
    void LoadTable(const std::string& assetbundleName);
    void UnloadTable() { table_.Unload(); }
    void ShowTable(bool show) { m_TableRoot->sceneObject().SetActive(show); }
    void SetTableOffset(const Vec3& v3) { m_TableRoot->SetLocalPosition(v3); }
    void SetTableOffset(const Vec3& v3, float rotationX, float rotationY, float rotationZ);
    void SetTableRotation(const Vec3& v3) { m_TableRoot->SetLocalEulerAngles(v3); }
    void SetTableScale(const Vec3& v3) { m_TableRoot->SetLocalScale(v3); }
    void LoadFashionBG(const std::string& assetbundleName);
    void SetFBGOffset(const Vec3& v3, float rotationX, float rotationY, float rotationZ);
    // Copies that stand below a node already, by the name of their template. The second rests and becomes the table.
    static void ChangeTableStateByName(const std::string& objName, const Transform& parent, bool trigger);
    bool CheckTableByName(const std::string& objName, const Transform& parent);

    // Another body carries it, on one of its nodes. True when it was there already; 0 takes it away.
    virtual bool LoadParentNode(int parentID, const std::string& childNodeName);

    void ShowStage(bool show);
    void ApplyStage();
    void DestoryStage();
    void DestorySelf();

    // ---- where it is
    void SetPlayerOffset(const Vec3& v3) { transform().SetLocalPosition(v3); }
    void SetPlayerRotation(const Vec3& rotation) { transform().SetLocalEulerAngles(rotation); }
    void ResetTransform() { transform().SetLocal({}, {}, Vec3::one); }
    void SetPlayerRootRotation(const Vec3& rotation) { m_PlayerRoot->SetLocalEulerAngles(rotation); }
    // Only "PlayerRoot" is known.
    void SetRootLocalTransform(const std::string& rootName, const Vec3& pos, const Vec3& rot, const Vec3& scale);

    // ---- whether it is seen
    void ShowPlayer(bool show);
    void ShowPlayerNotClearEff(bool show);
    void ShowActor(bool show);
    void UnloadModel(bool destroy);
    void Unload(bool destroy);
    void UnloadWithBackgrounds(bool destroy);

    bool IsLoading(LoadType node) const;
    Transform* tableRoot() const { return m_TableRoot.get(); }
    SceneObject* tableObject() const { return table_.object(); }
    int parentObjectID() const { return m_ParentObjectID; }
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
    std::string m_ChildNodeName;  // where that one carries it
};

}  // namespace client
