// Script functions for the map's camera, the player's input, and behaviour trees on the map's objects.
//
//     Lua.GameInterface.SetupMapCamera(hero, true)
//     Lua.GameInterface.PlayBehaviorTreeWithTag("Gate", "NorthGate", 1)
#pragma once

#include "client/entity/creature/Creature.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class GameCameras {
public:
    // ---- the player's input
    static bool IsJoyMove();
    static void ResetWalkToAngleSet();
    static void PlayerSendNextPosToServer(const Vec3& src);
    static void EnablePlayerInput(bool enable);

    // ---- the camera
    // Makes the map's camera follow a creature, or nothing if `player` is null. The overload without `now` also sets
    // the targets of the map's other virtual cameras.
    static void SetupMapCamera(Creature* player, bool now);
    static void SetupMapCamera(Creature* player);
    static void SetGrayScaleEnable(bool now);
    static void SetCameraXAxisValue(float value);
    static void SetCameraYAxisValue(float value);
    static void SetCameraAxisValue(float xValue, float yValue);
    static void SetLookAtXZWithUICameraIndex(int index);
    static void ForceSerachVirtualCameraPosition();
    static void AutomendCamera(bool isAutoWalking, int model);

    // ---- behaviour trees. If an object has several, the one of the given group is used, or else the first.
    static void EnableAreaTriggerBehavior(int index, int groupID);
    static void PlayBehaviorTreeWithTag(const std::string& tag, const std::string& nodeName, int group);
    static void PlayBehaviorTreeWithGameObject(SceneObject* go, int group);
    static BehaviourTree* GetBehaviorTreeWithGroup(SceneObject* go, int group);
    static void SetBehaviorTreeStringValue(SceneObject* go, int group, const std::string& key,
                                           const std::string& value);
    static void SetBehaviorTreeFloatValue(SceneObject* go, int group, const std::string& key, float value);
    // activates or deactivates the children of all objects with this tag
    static void ActiveGameObjectsWithTag(const std::string& tag, bool active);

    BOOST_DESCRIBE_CLASS(GameCameras, (),
                         (IsJoyMove, ResetWalkToAngleSet, PlayerSendNextPosToServer, EnablePlayerInput,
                          (void(Creature*, bool))SetupMapCamera, (void(Creature*))SetupMapCamera, SetGrayScaleEnable,
                          SetCameraXAxisValue, SetCameraYAxisValue, SetCameraAxisValue, SetLookAtXZWithUICameraIndex,
                          ForceSerachVirtualCameraPosition, AutomendCamera, EnableAreaTriggerBehavior,
                          PlayBehaviorTreeWithTag, PlayBehaviorTreeWithGameObject, GetBehaviorTreeWithGroup,
                          SetBehaviorTreeStringValue, SetBehaviorTreeFloatValue, ActiveGameObjectsWithTag),
                         (), ())
};

}  // namespace client
