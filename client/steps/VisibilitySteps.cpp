// Steps that show and hide the creature, nodes of its model and objects of the scene. They use a hide reason of their
// own, so they don't affect objects hidden by others.

#include "client/action/ActionKind.h"
#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/world/EntityDefines.h"
#include "client/steps/Steps.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Leads.h"
#include "engine/core/Log.h"

namespace client {
namespace {

constexpr int reason = HideEntityReasonFlag::BehaviorDesigner;
using GameObject = Ref<engine::SceneObject>;

class SetCreatureVisibleAction : public Action {
public:
    bool IsVisible = true;
    bool RestoreVisiblityIfNotStarted = false;  // shows the creature again if the run ends before this step is reached
    bool IsShadowVisible = true, IsHUDVisible = true, DeselectWhenInVisible = false;
    bool hideModelRoot = true;  // false: only changes the render layer, and the model stays active
    BOOST_DESCRIBE_CLASS(SetCreatureVisibleAction, (Action),
                         (IsVisible, RestoreVisiblityIfNotStarted, IsShadowVisible, IsHUDVisible, DeselectWhenInVisible,
                          hideModelRoot),
                         (), ())

private:
    void Set(bool model, bool shadow, bool sign, bool deselect) {
        auto set = hideModelRoot ? EntityDefines::SetCreatureModelVisible : EntityDefines::SetCreatureRendererVisible;
        set(*m_Creature, model, shadow, sign, deselect, reason);
    }
    void OnStart() override { Set(IsVisible, IsShadowVisible, IsHUDVisible, DeselectWhenInVisible); }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        if (RestoreVisiblityIfNotStarted && !m_HasActionStarted) Set(true, true, true, false);
    }
};

class HideCreatureAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(HideCreatureAction, (Action), (), (), ())

private:
    ActionStatus OnUpdate() override {
        EntityDefines::SetCreatureModelVisible(*m_Creature, false, false, false, true, reason);
        return ActionStatus::Success;
    }
};

class RestoreCreatureVisibleAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(RestoreCreatureVisibleAction, (Action), (), (), ())

private:
    void OnStart() override { EntityDefines::RestoreVisible(*m_Creature, reason); }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        if (!m_HasActionStarted) EntityDefines::RestoreVisible(*m_Creature, reason);
    }
};

class SetCreatureNodeActiveAction : public Action {
public:
    std::string HPName;
    bool IsActive = true;
    eCompleteBoolFlag CompleteFlag = eCompleteBoolFlag::eNone;
    // true: `HPName` is any node of the model; false: it is one of the model's attachment points
    bool IsFindNode = true;
    eTriggerStage TriggerState = eTriggerStage::eStart;
    BOOST_DESCRIBE_CLASS(SetCreatureNodeActiveAction, (Action),
                         (HPName, IsActive, CompleteFlag, IsFindNode, TriggerState), (), ())

private:
    void Process(bool write) {
        if (!m_Creature->hasActor()) return;
        const Actor& model = *m_Creature->actor();
        node_ = IsFindNode ? model.FindNode(HPName) : model.GetAttachmentPoint(HPName, true);
        if (!node_) return;
        engine::SceneObject& node = node_->sceneObject();
        if (!write)
            wasActive_ = node.activeSelf();
        else if (CompleteFlag == eCompleteBoolFlag::eRestore)
            ClaimSwitch(switched_, node, IsActive);
        else
            node.SetActive(IsActive);
    }
    void OnAwake() override {
        node_ = nullptr;
        if (TriggerState == eTriggerStage::eAwake) Process(true);
        if (TriggerState == eTriggerStage::eComplete && CompleteFlag != eCompleteBoolFlag::eNone) Process(false);
    }
    void OnStart() override {
        if (TriggerState == eTriggerStage::eStart) Process(true);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        if (switched_)
            switched_.End();
        else if (node_ && CompleteFlag != eCompleteBoolFlag::eNone)
            node_->sceneObject().SetActive(
                CompleteFlag == eCompleteBoolFlag::eRestore ? wasActive_ : CompleteFlag == eCompleteBoolFlag::eTrue);
        node_ = nullptr;
    }
    Ref<Transform> node_;
    Claim<bool> switched_;
    bool wasActive_ = false;
};

// ---- scene objects; only active ones are found

class ShowSceneObjectsAction : public Action {
public:
    bool isShow = true;
    std::string gameObjectName;
    BOOST_DESCRIBE_CLASS(ShowSceneObjectsAction, (Action), (isShow, gameObjectName), (), ())

private:
    void OnStart() override {
        if (engine::SceneObject* found = engine::SceneObject::Find(gameObjectName)) found->SetActive(isShow);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

class SetActiveAction : public Action {
public:
    ActionVariable<GameObject> targetGameObject;
    ActionVariable<bool> active;
    BOOST_DESCRIBE_CLASS(SetActiveAction, (Action), (targetGameObject, active), (), ())

private:
    ActionStatus OnUpdate() override {
        if (const GameObject target = targetGameObject)
            target->SetActive(active);
        else
            LogError("lost gameObject reference");
        return ActionStatus::Success;
    }
};

class FindAction : public Action {
public:
    ActionVariable<std::string> gameObjectName;
    ActionVariable<GameObject> storeValue;
    BOOST_DESCRIBE_CLASS(FindAction, (Action), (gameObjectName, storeValue), (), ())

private:
    ActionStatus OnUpdate() override {
        storeValue = engine::SceneObject::Find(gameObjectName.Get());
        return ActionStatus::Success;
    }
    void OnActionRunnerComplete() override { storeValue = nullptr; }
};

class FindGameObjectsWithTagAction : public Action {
public:
    ActionVariable<std::string> tag;
    ActionVariable<std::vector<GameObject>> storeValue;  // the objects found are added to the list
    BOOST_DESCRIBE_CLASS(FindGameObjectsWithTagAction, (Action), (tag, storeValue), (), ())

private:
    ActionStatus OnUpdate() override {
        std::vector<GameObject> list = storeValue;
        for (engine::SceneObject* found : engine::SceneObject::FindAllWithTag(tag)) list.emplace_back(found);
        storeValue = std::move(list);
        return ActionStatus::Success;
    }
};

class FindAssignWithTagAction : public Action {
public:
    ActionVariable<std::string> tag, nodeName;
    ActionVariable<GameObject> storeValue;
    BOOST_DESCRIBE_CLASS(FindAssignWithTagAction, (Action), (tag, nodeName, storeValue), (), ())

private:
    ActionStatus OnUpdate() override {
        const std::string name = nodeName;
        for (engine::SceneObject* found : engine::SceneObject::FindAllWithTag(tag)) {
            if (found->name() != name) continue;
            storeValue = found;
            break;
        }
        return ActionStatus::Success;
    }
};

}  // namespace

void RegisterVisibilitySteps() {
    RegisterAction<SetCreatureVisibleAction>(ActionType::SetCreatureVisible);
    RegisterAction<HideCreatureAction>(ActionType::HideCreature);
    RegisterAction<RestoreCreatureVisibleAction>(ActionType::RestoreCreatureVisible);
    RegisterAction<SetCreatureNodeActiveAction>(ActionType::SetCreatureNodeActive);
    Leads<SetCreatureNodeActiveAction>("attachment point", {"HPName"});
    RegisterAction<ShowSceneObjectsAction>(ActionType::ShowSceneObjects);
    RegisterAction<SetActiveAction>(ActionType::SetActive);
    RegisterAction<FindAction>(ActionType::Find);
    RegisterAction<FindGameObjectsWithTagAction>(ActionType::FindGameObjectsWithTag);
    RegisterAction<FindAssignWithTagAction>(ActionType::FindAssignWithTag);
}

}  // namespace client
