// Functions for the Lua scripts and the client to query and change the current map: walkable ground, paths, scenes,
// camera, fog.
//
//     Vec3 end;
//     if (MapHelper::PushOrPullPosition(hero, enemy, 3, true, end)) Slide(hero, end);    // 3 m, or less if blocked
//     local status, corners = Lua.MapHelper.FindPathCorners(hero, goal)                  -- from Lua
#pragma once

#include "client/Common.h"
#include "client/scene/camera/CineMapCameraAOIUpdate.h"
#include "client/scene/paths/NavMeshPathEx.h"
#include "engine/lua/ScriptHandle.h"
#include "engine/math/Vec.h"

namespace client {

class MapHelper {
public:
    // Returns whether a place is walkable. Without `y` the height of the ground is used. With a scene's name that
    // scene's grid is used, even if it isn't loaded.
    static bool CanMove(float x, float y, float z);
    static bool CanMove(float x, float z);
    static bool CanMove(const std::string& sceneName, float x, float y, float z);
    static void ClearSceneGridData();
    // Sets `position` to the walkable ground that is nearest to (x, z) or to `position` itself. If there is none
    // nearby, returns false; `position` is then the ground at (x, z), or unchanged.
    static bool SampleCanMove(float x, float z, Vec3& position);
    static bool SampleCanMove(Vec3& position, float maxDistance);
    static bool CanMoveByGridMap(float x, float z);
    static int GetAreaId(float x, float y, float z);
    static int GetAreaIDWithIndex(int x, int z);
    static void UsingHeightMap(bool flag);

    // Finds the end of a straight walk. Returns false if the way is blocked immediately.
    static bool GridPathOnDirection(const Vec3& position, const Vec3& direction, float length, Vec3& end);
    // Finds the end of a straight walk in the direction of `dst`, or away from it. Returns false if the way is blocked
    // immediately.
    static bool PushOrPullPosition(const Vec3& src, const Vec3& dst, float length, bool away, Vec3& end);
    static bool HasPath(const Vec3& start, const Vec3& end);
    static bool HasPath2D(float sx, float sz, float tx, float tz);
    // Finds a path for walking. `path.MoveToNextNode` then begins with the first corner. Returns false if there is no
    // path.
    static bool FindPath(const Vec3& src, const Vec3& target, NavMeshPathEx& path);
    // Finds the corners of a path. Returns 0 for a complete path, 1 for a partial one, 2 if there is none.
    static int FindPathCorners(const Vec3& src, const Vec3& target, std::optional<std::vector<Vec3>>& corners);
    static float DifferHeight(float x1, float z1, float x2, float z2, float height);

    // Loads a scene. Mode 0 replaces the current scenes, 1 adds to them. Sends EVT_ACTIVE_SCENE_LOADED_DONE at the end.
    static void LoadScence(const std::string& assetBundleName, const std::string& scenename, bool markActive,
                           int loadSceneMode, const std::string& customID);
    static void UnLoadScene(const std::string& sceneName);
    static void ActiveEventTrigger(int id);
    static void DisactiveEventTrigger(int id);
    static void InitTeleports(int sceneid);
    static std::optional<std::vector<int>> FindTeleport(int currentSceneID, int targetSceneID, int targetX,
                                                        int targetY);
    static void ShowSelectiveObstacle(int type, int value);
    static void HideSelectiveObstacle(int type, int value);
    static void EnableNavMeshObstacle(const std::vector<std::string>& name, bool flag);
    // Script function that may change the destination of a teleport. If it returns nil, the destination in the table is
    // used.
    static inline ScriptFunction getLuaTransferToPos;
    static void SetLuaTransferToPosFunc(const ScriptFunction& function) { getLuaTransferToPos = function; }

    static void EnableMapCamera(bool value);
    static void PushMapCameraState(const std::string& stringID, int priority, bool enableFlag);
    static void PopMapCameraState(const std::string& stringID);
    static void SetMapCameraConfig(int cameraid, const std::string& jsonData, bool storeValue, float TweenDistanceSpeed,
                                   int TweenDistanceEaseFunc);
    static bool CameraForward(Vec3& direction);
    static void SetMainMapCameraMSAA(bool allowMSAA);
    static void ActiveVirtualCamera(int index);
    static void EnableSwitchSceneEffect();
    static void DisableCameraBaseEffect();
    // Plays an effect at the camera's child `hp`, or at the camera itself if there is no such child. Returns the
    // effect's handle, or 0 if it can't be played.
    static int PlayEffectOnMapCamera(int id, const std::string& hp, uint8_t lod);
    // Sets how often and when the client reports to the scripts which area the player looks at, see
    // CineMapCameraAOIUpdate.
    static void MapCamera_SetDirectionalAOI(float interval, float offsetDistance, float aoiRadius, float dotValue,
                                            bool restart);
    static void MapCamera_SetDirectionalAOIFunc(const CineMapCameraAOIUpdate::OnAOIChange& callback);
    // Set members to the values that a JSON object gives by their names. SetCameraShaderComponent changes a component
    // on the map's camera, SetRenderSettings the active scene's render settings.
    static void SetCameraShaderComponent(const std::string& typeName, const std::string& jsonData);
    static void SetRenderSettings(const std::string& jsonData);
    static void SetFogParameter(bool enable, float r, float g, float b, float a, int mode, float startDis, float endDis,
                                float density);
    static void ResetFogSettings();
    // Returns the component that makes scenery appear around the player, from the map's object with this name. Returns
    // null if it isn't found.
    static Component* GetQuadTreeOnceBuilderBehaviour(const std::string& name);
    static void MapCamera_EnablePostProcess(const std::vector<int>& args) {}

    BOOST_DESCRIBE_CLASS(MapHelper, (),
                         ((bool(float, float, float))CanMove, (bool(float, float))CanMove,
                          (bool(const std::string&, float, float, float))CanMove, ClearSceneGridData, GetAreaId,
                          GetAreaIDWithIndex, UsingHeightMap, HasPath2D, FindPathCorners, LoadScence, UnLoadScene,
                          ActiveEventTrigger, DisactiveEventTrigger, InitTeleports, FindTeleport, ShowSelectiveObstacle,
                          EnableNavMeshObstacle, SetLuaTransferToPosFunc, EnableMapCamera, PushMapCameraState,
                          PopMapCameraState, SetMapCameraConfig, CameraForward, SetMainMapCameraMSAA,
                          ActiveVirtualCamera, EnableSwitchSceneEffect, DisableCameraBaseEffect,
                          SetCameraShaderComponent, SetRenderSettings, SetFogParameter, ResetFogSettings,
                          GetQuadTreeOnceBuilderBehaviour, PlayEffectOnMapCamera, MapCamera_SetDirectionalAOI,
                          MapCamera_SetDirectionalAOIFunc, MapCamera_EnablePostProcess),
                         (), ())
};

}  // namespace client
