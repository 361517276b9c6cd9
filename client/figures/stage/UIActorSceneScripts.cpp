// The operations on the preview set itself that are available to Lua scripts: camera, stage, roots and further objects.
#include "client/actor/animation/TimeController.h"
#include "client/effects/sound/SoundManager.h"
#include "client/figures/stage/StageOperations.h"
#include "client/figures/stage/StageTypes.h"
#include "client/figures/stage/templates/UIActorStageRotationRoot.h"
#include "client/figures/stage/templates/UIActorStageSettings.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/script/DataProp.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {
namespace stage {
namespace {

void AddCamera(script::ClassBinding& binding) {
    Operations<&TheScene> scene{binding};
    scene.Add<&Scene::ShowScene>("ShowScene");
    scene.Add<&Scene::ShowAndResetScene>("ShowAndResetScene");
    scene.Add<&Scene::HideScene>("HideScene");
    script::AddMember<Scene>(binding, "EnableSceneCamera", &Scene::EnableSceneCamera);
    scene.Add<&Scene::SetCameraAngleX>("SetCameraAngleX");
    scene.Add<+[](Scene& self, float x, float y, float z) { self.SetCameraOffset({x, y, z}); }>("SetCameraOffset");
    scene.Add<+[](Scene& self, float angle, float x, float y, float z, float fov) {
        self.SetCameraParam(angle, {x, y, z}, fov);
    }>("SetCameraParam");

    Operations<&TheCamera> camera{binding};
    camera.Add<&UIActorCamera::SetCameraFOV>("SetCameraFOV");
    camera.Add<&UIActorCamera::SetOrthographicSize>("SetCameraOrthographicSize");
    camera.Add<&UIActorCamera::SetProjection>("SetCameraProjection");
    camera.Add<&UIActorCamera::SetGray>("SetCameraGray");
    camera.Add<+[](UIActorCamera& self, const std::string& key) { self.SetPostProcessingProfile(key); }>(
        "SetPostProcessingProfile");
    camera.Add<&UIActorCamera::EnablePostProcessing>("EnablePostProcessing");
    camera.Add<&UIActorCamera::EnablePostProcessingProfile>("EnablePostProcessingProfile");
    camera.Add<&UIActorCamera::PlayEffect>("PlayCameraEffect");
    camera.Add<&UIActorCamera::RemoveEffect>("RemoveCameraEffect");

    script::AddMember<Scene>(binding, "EnableCamera", &Scene::EnableCamera);
    script::AddMember<Scene>(binding, "SetCustomReflection", &Scene::SetCustomReflection);
    script::AddMember<Scene>(
        binding, "ShakeCamera", +[](Scene& self, float duration, float strength, int vibrato, float randomness) {
            self.actorCamera->DOShakePosition(duration, strength, vibrato, randomness);
        });
}

void AddStage(script::ClassBinding& binding) {
    Operations<&TheStage> stage{binding};
    stage.Add<&UIActorStage::ShowStage>("ShowStage");
    stage.Add<&UIActorStage::ShowStageEffect>("ShowStageEffect");
    stage.Add<&UIActorStage::Unload>("UnloadStage");
    stage.Add<+[](UIActorStage& self, const std::string& stageAssetBundleName, const std::string& effectAssetBundleName,
                  int key, const UIActorStage::OnNodeReady& callback) {
        self.onNodeReady = callback;
        self.LoadStage(stageAssetBundleName, key);
        self.LoadStageEffect(effectAssetBundleName, key);
    }>("LoadStage");
    stage.Add<&UIActorStage::LoadStageEffect>("LoadStageEffect");
    stage.Add<+[](UIActorStage& self, int effectID, float x, float y, float z) {
        return self.PlayEffect(effectID, {x, y, z});
    }>("PlayStageBackgroundEffect");
    stage.Add<+[](UIActorStage& self, int handle) { self.RemoveEffect(handle); }>("RemoveStageBackgroundEffect");
    stage.Add<+[](UIActorStage& self) { self.RemoveEffect(); }>("RemoveStageBackgroundEffect");
    stage.Add<+[](UIActorStage& self, float x, float y, float z) { self.SetStageOffset({x, y, z}); }>("SetStageOffset");
    stage.Add<+[](UIActorStage& self, float x, float y, float z) { self.SetStageEffectOffset({x, y, z}); }>(
        "SetStageEffectOffset");

    Operations<&OnTheStage<UIActorStageSettings>> settings{binding};
    settings.Add<&UIActorStageSettings::SetChildActive>("SetStageChildActive");
    settings.Add<&UIActorStageSettings::SetChildAnimatorEnable>("SetChildAnimatorEnable");
    Operations<&OnTheStage<UIActorStageRotationRoot>> orbits{binding};
    orbits.Add<&UIActorStageRotationRoot::CreateRotObject>("SetStageCreateRotObject");
    orbits.Add<&UIActorStageRotationRoot::VisibleObject>("SetStageRotRootObjectVisible");
}

// ---- roots, light and miscellaneous

template <Ref<Transform> Scene::* root>
void SetActive(Scene& self, bool active) {
    if (self.*root) (self.*root)->sceneObject().SetActive(active);
}
void PlayCreateRoleAnimation(int vocationId) {
    if (SoundManager* sounds = SoundManager::Instance()) sounds->StopAllEffect();
    SceneObject* root = SceneObject::Find("AnimationRoot");
    auto* tree = root ? root->GetComponent<BehaviourTree>() : nullptr;
    if (!tree) return;
    tree->SetVariable("vocationId", vocationId);
    tree->SetEnabled(true);
}

void AddRoots(script::ClassBinding& binding) {
    Operations<&TheScene> scene{binding};
    scene.Add<&SetActive<&Scene::allRoot>>("SetAllRootActive");
    scene.Add<&SetActive<&Scene::actorRoot>>("SetActorRootActive");
    scene.Add<&SetActive<&Scene::otherRoot>>("SetOtherRootActive");
    scene.Add<&SetActive<&Scene::tableRoot>>("SetTableRootActive");
    scene.Add<&SetActive<&Scene::shadowLightRoot>>("SetShadowLightRootActive");
    scene.Add<+[](Scene& self, float cameraAngleX, const Vec3& offset) {
        self.allRoot->SetLocal(offset, Quat::Euler(cameraAngleX, 0, 0), self.allRoot->localScale());
    }>("SetAllRootParam");
    scene.Add<&Scene::ResetAllRoot>("ResetAllRoot");
    scene.Add<+[](Scene& self, int index, bool isActive) {
        if (SceneObject* child = At(self.childTransformArray, index).get()) child->SetActive(isActive);
    }>("SetChildActive");
    scene.Add<+[](Scene& self, const std::string& clockId) {
        TimeControllerUtils::SetTimeController(self.sceneObject(), clockId);
    }>("SetTimeController");

    script::AddMember<Scene>(binding, "SetActorLightActive", &Scene::SetActorLightActive);
    script::AddMember<Scene>(binding, "GetActorLightActiveState", &Scene::GetActorLightActiveState);
    script::AddMember<Scene>(binding, "UseActorLight", &Scene::UseActorLight);
    scene.Add<+[](Scene& self, float value) {
        if (self.mirrorReflection) self.mirrorReflection->m_ClipPlaneOffset = value;
    }>("SetClipPlaneOffset");
    script::AddMember<Scene>(
        binding, "EnableHighEffectModel", +[](bool enable) { ShaderHelper::EnableHighEffectModel(enable); });
    script::AddMember<Scene>(binding, "PlayCreateRoleAnimation", &PlayCreateRoleAnimation);
}

std::vector<Vec3> Points(const DataPropList& positions) {
    std::vector<Vec3> points;
    for (const std::shared_ptr<DataProp>& each : positions)
        points.push_back(each ? Vec3{each->GetSingle(1, 0), each->GetSingle(2, 0), each->GetSingle(3, 0)} : Vec3());
    return points;
}
std::vector<std::string> Texts(const DataProp& list) {
    std::vector<std::string> texts;
    for (int key = 1; key <= int(list.size()); ++key) {
        const Variant* text = list.Find(key);
        texts.push_back(text ? text->ToText() : "");
    }
    return texts;
}

void AddThings(script::ClassBinding& binding) {
    Operations<&TheScene> scene{binding};
    scene.Add<&Scene::ChangeOther>("ChangeOther");
    scene.Add<&Scene::SetOther>("SetOther");
    scene.Add<&Scene::ShowOther>("ShowOther");
    scene.Add<&Scene::ClearOthers>("ClearOthers");
    scene.Add<+[](Scene& self, const DataPropList& positions) { self.SetLine(Points(positions)); }>("SetLineRenderer");
    scene.Add<+[](Scene& self, bool isShow) { self.lineRenderer->SetEnabled(isShow); }>("EnableLineRenderer");
    scene.Add<+[](Scene& self, int index, const std::shared_ptr<DataProp>& HPs) {
        if (HPs) self.SetLineByHP(index, Texts(*HPs));
    }>("SetLineRendererByHP");
    scene.Add<&Scene::SetCanvasFader>("SetCanvasFader");
}

}  // namespace
}  // namespace stage

void OfferStage() {
    using namespace stage;
    BindClass<UIActorSceneLightController>("ActorSystem.UIActorSceneLightController");
    BindClass<UIActorScene>({}, [](script::ClassBinding& binding) {
        script::AddProperty<+[] { return Scene::Instance(); }>(binding, "Instance");
        script::AddProperty<+[] { return Scene::hasInstance(); }>(binding, "hasInstance");
        for (const auto add : {AddPlayers, AddActing, AddPlaces, AddCamera, AddStage, AddRoots, AddThings})
            add(binding);
    });
}

}  // namespace client
