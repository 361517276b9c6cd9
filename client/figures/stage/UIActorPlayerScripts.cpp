// The operations on the players of the preview set that are available to Lua scripts.
#include "client/figures/stage/StageOperations.h"
#include "client/figures/stage/players/UIActorPlayerLoader.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"

namespace client::stage {
namespace {

using Told = std::function<void(int player, int configID)>;
using ToldPart = std::function<void(int player, int part, int configID)>;
constexpr int wing = int(eBodyParts::HP_WING);

// ---- players

void Create(Scene& scene, int index, bool withLoader, int layer, int nameId) {
    if (scene.FindPlayer(index)) return;
    UIActorPlayer& made = scene.CreatePlayer(index, layer, nameId);
    if (withLoader) made.loader = std::make_shared<UIActorPlayerLoader>(made);
}
Player& ChangeModel(Scene& scene, int index, int modelId, int poseId, int animationId, float updateDelta) {
    Player& player = scene.FindOrCreatePlayer(index);
    player.ShowPlayer(true);
    player.ChangeModel(modelId, poseId, animationId, updateDelta);
    return player;
}
Player& ChangeArmedModel(Scene& scene, int index, int modelId, int weaponId, int wingId, int poseId, int animationId,
                         float updateDelta) {
    Player& player = ChangeModel(scene, index, modelId, poseId, animationId, updateDelta);
    Scene::LoadWeapon(player, weaponId);
    player.LoadAttachment(wing, wingId);
    return player;
}

int CreatureID(Player& player) {
    return player.avatar() ? player.avatar()->objectLookupID : 0;
}

}  // namespace

void AddPlayers(script::ClassBinding& binding) {
    Operations<&TheScene> scene{binding};
    scene.Add<+[](Scene& self, int index, bool withLoader, int nameId) {
        Create(self, index, withLoader, self.rendererLayer(), nameId);
    }>("CreatePlayer");
    scene.Add<&Create>("CreatePlayer");
    scene.Add<+[](Scene& self, int index, int modelId, int poseId, int animationId, float updateDelta) {
        ChangeModel(self, index, modelId, poseId, animationId, updateDelta);
    }>("ChangeModel");
    scene.Add<+[](Scene& self, int index, int modelId, int weaponId, int wingId, int poseId, int animationId,
                  float updateDelta) {
        ChangeArmedModel(self, index, modelId, weaponId, wingId, poseId, animationId, updateDelta);
    }>("ChangeModel");
    scene.Add<+[](Scene& self, int index, int modelId, int weaponId, int wingId, int skillId) {
        ChangeArmedModel(self, index, modelId, weaponId, wingId, 1, 0, 0).UseSkillOnceLoaded(skillId);
    }>("ChangeModelAndPlaySkill");
    scene.Add<&Scene::DestoryPlayers>("DestoryPlayers");
    scene.Add<&Scene::ClearPlayers>("ClearPlayers");
    scene.Add<&Scene::SwapActorPlayer>("SwapActorPlayer");
    scene.Add<+[](Scene& self, const Told& onModelLoad, const ToldPart& onAttachmentLoad) {
        self.onBodyModelChanged = onModelLoad;
        self.onAttachmentChanged = onAttachmentLoad;
    }>("SetLoadedCallback");

    Operations<&ThePlayer> player{binding};
    player.Add<&Scene::LoadWeapon>("LoadWeapon");
    player.Add<+[](Player& self, int modelId) {
        self.actorRoot()->sceneObject().SetActive(true);
        self.ChangeBody(modelId);
    }>("ChangeBody");
    player.Add<&Player::ShowPlayer>("ShowPlayer");
    player.Add<&Player::ShowPlayerNotClearEff>("ShowPlayerNotClearEff");
    player.Add<+[](Player& self, bool visible) { self.sceneObject().SetActive(visible); }>("VisiblePlayer");
    player.Add<+[](Player& self) { self.Unload(false); }>("UnloadPlayer");
    player.Add<+[](Player& self) { self.UnloadModel(false); }>("UnloadPlayerModel");
    player.Add<&Player::SetRendererLayer>("SetPlayerRendererLayer");
    player.Add<+[](Player& self, const Told& onModelLoad, const ToldPart& onAttachmentLoad) {
        self.onBodyModelChanged = onModelLoad;
        self.onAttachmentChanged = onAttachmentLoad;
    }>("SetPlayerLoadedCallback");
    player.Add<+[](Player& self, const std::function<void(int)>& action) { self.onSkillComplete = action; }>(
        "SetPlayerSkillCompleteCallback");
    player.Add<&CreatureID>("UIActorPlayer_GetCreatureClientID");
    player.Add<&CreatureID>("GetCreatureID");

    Operations<&ThePlainPlayer> plain{binding};
    plain.Add<&Player::LoadAttachment>("LoadAttachment");
}

void AddActing(script::ClassBinding& binding) {
    Operations<&ThePlayer> player{binding};
    player.Add<&Player::RunAnimator>("RunPlayerAnimator");
    player.Add<&Player::SetIdleID>("SetIdleID");
    player.Add<&Player::SetAnimation>("SetPlayerAnimation");
    player.Add<&Player::SetAnimationName>("SetPlayerAnimation");
    player.Add<&Player::SetPose>("SetPlayerPose");
    player.Add<&Player::SetAnimatorCullingMode>("SetAnimatorCullingMode");
    player.Add<+[](Player& self, const std::string& hangPoint, int effectId, float x, float y, float z) {
        self.PlayEffect(hangPoint, effectId, {x, y, z});
    }>("PlayPlayerEffect");
    player.Add<&Player::StopEffect>("StopPlayerEffect");
    player.Add<&Player::RemoveAllEffect>("RemoveAllPlayerEffect");
    player.Add<&Player::ClearRootEffect>("RemovePlayerRootEffect");
    player.Add<&Player::PlayRootEffect>("PlayPlayerRootEffect");
    player.Add<+[](Player& self, int skillId, bool isForceUpdate) { self.UseSkill(0, skillId, isForceUpdate); }>(
        "UseSkill");
    player.Add<&Player::RunBehavior>("RunBehavior");
    player.Add<&Player::RemoveSkillAction>("RemoveSkillAction");
    player.Add<&Player::ShowTable>("ShowTable");
    player.Add<&Player::LoadTable>("LoadTable");
    player.Add<&Player::UnloadTable>("UnloadTable");
    player.Add<+[](Player& self, float x, float y, float z) { self.SetTableOffset({x, y, z}); }>("SetTableOffset");
    player.Add<+[](Player& self, float x, float y, float z) { self.SetTableRotation({x, y, z}); }>("SetTableRotation");
    player.Add<+[](Player& self, float x, float y, float z) { self.SetTableScale({x, y, z}); }>("SetTableScale");
    player.Add<&Player::LoadParentNode>("LoadParentNode");
    script::AddMember<Scene>(
        binding, "SetSystemIndex",
        +[](const std::string&, int, int, int, int, int, float) {});  // does nothing; still called by older scripts
}

// ---- position and rotation of the players

void AddPlaces(script::ClassBinding& binding) {
    Operations<&ThePlayer> player{binding};
    player.Add<+[](Player& self, float x, float y, float z) { self.SetPlayerRotation({x, y, z}); }>(
        "SetPlayerRotation");
    player.Add<+[](Player& self, float x, float y, float z) { self.SetPlayerRootRotation({x, y, z}); }>(
        "SetPlayerRootRotation");
    player.Add<&Player::EnableRotation>("EnablePlayerRotation");
    player.Add<&Player::SetRotateSpeed>("SetPlayerRotateSpeed");
    player.Add<&Player::SetRootLocalTransform>("SetRootLocalTransform");
    player.Add<+[](Player& self) { return self.playerRoot()->position(); }>("GetUIActorPlayerWorldPosition");
    player.Add<&Player::SetPlayerOffset>("DefineUIActorPlayerPosition");
    player.Add<+[](Player& self, const Vec3& place) { self.transform().SetPosition(place); }>(
        "DefineUIActorPlayerWorldPosition");
    player.Add<+[](Player& self, const Vec3& place) {
        self.transform().SetPosition(place + TheScene()->screenSnap->CaculateSnapPosition());
    }>("DefineUIActorPlayerPositionAddSnapPosition");
    player.Add<+[](Player& self, int anchorIndex, float distance) {
        TheScene()->SnapPlayer(self, anchorIndex, distance);
    }>("SnapUIActorPlayerToScreenPos");
    player.Add<+[](Player& self, Transform& anchorTransform, float distance) {
        TheScene()->SnapPlayer(self, anchorTransform, distance);
    }>("SnapUIActorPlayerToScreenPos");

    Operations<&TheScene> scene{binding};
    scene.Add<+[](Scene& self, int index, const std::string& hp, int cameraIndex) {
        return self.GetEffectPosByHP(index, hp, cameraIndex);
    }>("GetEffectPosByHP");
    scene.Add<+[](Scene& self, int anchorIndex, float distance) {
        self.screenSnap->SetSnapInfo(anchorIndex, distance);
        return self.screenSnap->CaculateSnapPosition();
    }>("CaculateSnapPosition");
    scene.Add<+[](Scene& self, bool flag) { self.enableFLookAnimator = flag; }>("EnableFLookAnimator");
    scene.Add<+[](Scene& self) { return self.lookAtNode.get(); }>("GetLookAtNode");

    // Scripts call the operations above as static functions, and those below as methods of the UIActorScene object.
    const auto own = [&](const char* name, auto operation) { script::AddMember<Scene>(binding, name, operation); };
    own("SetDragRotationAction", &Scene::SetDragRotationAction);
    own(
        "EnableFLookAnimatorLook", +[](Scene& self, int index, bool enable) {
            if (Player* player = self.PlainPlayer(index)) player->enableFLookAnimator = enable;
        });
    own(
        "SetFLookAnimatorLookParameters", +[](Scene& self, int index, const std::vector<float>& parameters) {
            Player* player = self.PlainPlayer(index);
            if (!player || parameters.size() < 3) return;
            player->m_FLookAnimatorTouchRotateStartSpeedScale = parameters[0];
            player->m_FLookAnimatorTouchRotateEndDelay = parameters[1];
            player->m_FLookAnimatorTouchRotateEndSpeedScale = parameters[2];
        });
    own(
        "SetUIActorPlayerAnimatorControllerNameTag", +[](Scene& self, int index, const std::string& nameTag) {
            if (Player* player = self.PlainPlayer(index)) player->SetAnimatorControllerNameTag(nameTag);
        });
}

}  // namespace client::stage
