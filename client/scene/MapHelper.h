// Questions about the map, and settings of it, for scripts and for whoever walks.
//
//     Vec3 end;
//     if (MapHelper::PushOrPullPosition(hero, enemy, 3, true, end)) Slide(hero, end);    // as far as the ground allows
//     local status, corners = Lua.MapHelper.FindPathCorners(hero, goal)                  -- in scripts
#pragma once

#include "client/Common.h"
#include "client/scene/camera/CineMapCameraAOIUpdate.h"
#include "client/scene/paths/NavMeshPathEx.h"
#include "engine/lua/ScriptHandle.h"
#include "engine/math/Vec.h"

namespace client {

class MapHelper {
public:
    // Whether one can stand there. Without a height the ground's counts; with a scene's name, that scene's grid.
    static bool CanMove(float x, float y, float z);
    static bool CanMove(float x, float z);
    static bool CanMove(const std::string& sceneName, float x, float y, float z);
    static void ClearSceneGridData();
    // Snaps to the ground one can walk on; false, and the point itself, where there is none near.
    static bool SampleCanMove(float x, float z, Vec3& position);
    static bool SampleCanMove(Vec3& position, float maxDistance);
    static bool CanMoveByGridMap(float x, float z);
    static int GetAreaId(float x, float y, float z);
    static int GetAreaIDWithIndex(int x, int z);
    static void UsingHeightMap(bool flag);

    // How far one gets straight ahead. False when blocked at once.
    static bool GridPathOnDirection(const Vec3& position, const Vec3& direction, float length, Vec3& end);
    // The same toward another's place, or away from it.
    static bool PushOrPullPosition(const Vec3& src, const Vec3& dst, float length, bool away, Vec3& end);
    static bool HasPath(const Vec3& start, const Vec3& end);
    static bool HasPath2D(float sx, float sz, float tx, float tz);
    // Ready to be walked from its start; false when there is none.
    static bool FindPath(const Vec3& src, const Vec3& target, NavMeshPathEx& path);
    // 0 complete, 1 partial, 2 none.
    static int FindPathCorners(const Vec3& src, const Vec3& target, std::optional<std::vector<Vec3>>& corners);
    static float DifferHeight(float x1, float z1, float x2, float z2, float height);

    // Mode 0 replaces, 1 adds. EVT_ACTIVE_SCENE_LOADED_DONE tells when it is done.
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
    // Asked for a teleport's place of arrival; nil keeps the table's.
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
    // On the camera, or on its named node where it has one. Answers the effect's handle, 0 when nothing is played.
    static int PlayEffectOnMapCamera(int id, const std::string& hp, uint8_t lod);
    // What the player looks at; see CineMapCameraAOIUpdate.
    static void MapCamera_SetDirectionalAOI(float interval, float offsetDistance, float aoiRadius, float dotValue,
                                            bool restart);
    static void MapCamera_SetDirectionalAOIFunc(const CineMapCameraAOIUpdate::OnAOIChange& callback);
    // Members of a component on the map's camera, and of the scene's light and air, by their names.
    static void SetCameraShaderComponent(const std::string& typeName, const std::string& jsonData);
    static void SetRenderSettings(const std::string& jsonData);
    static void SetFogParameter(bool enable, float r, float g, float b, float a, int mode, float startDis, float endDis,
                                float density);
    static void ResetFogSettings();
    // Of the map's vegetation, by its object's name. None without a name.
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
