// The scene that the player is in or about to enter, and the data tables of all scenes.
//
//     SceneModel& scenes = SceneModel::Instance();
//     if (sceneconfig* scene = scenes.GetCurrentSceneConfig()) Announce(scene->scencename);
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/scene/objects/SESceneData.h"
#include "client/tables/EntityTables.h"
#include "client/tables/SceneTables.h"
#include "client/tables/SharedTable.h"

namespace client {

// The server's parameters for entering a scene.
struct SceneEnterParam {
    int Fb_id = 0, Scene_id = 0, Player_x = 0, Player_y = 0, IsTeleported = 0;
    std::string SceneName, MapName;
    int camera_param_id = 0;
    BOOST_DESCRIBE_CLASS(SceneEnterParam, (),
                         (Fb_id, Scene_id, Player_x, Player_y, IsTeleported, SceneName, MapName, camera_param_id), (),
                         ())
};

class SceneModel : public Singleton<SceneModel> {
public:
    static RawDataIntDictionary<teleportconfig>& Teleportconfig() { return Table<teleportconfig>(); }
    static RawDataIntDictionary<camera_config>& cameraConfig() { return Table<camera_config>(); }

    // Loads the tables in advance, to avoid a delay later.
    static void InitConfig();
    // Returns the scene's row in the table, or null if the scene is unknown.
    static sceneconfig* GetSceneConfig(int sceneID) { return FindRow<sceneconfig>(sceneID); }
    bool IsSceneInPlane(int sceneID);
    SharedList<float> GetSceneLODDistances(int sceneID);

    // Return the names of the bundles with a scene's data. They throw if the scene is unknown.
    std::string GetSceneDataName(int sceneID) { return DataBundle(sceneID, "scene_data"); }
    std::string GetAreaRegionDataName(int sceneID) { return DataBundle(sceneID, "arearegion_data"); }
    static std::string GetSceneFileName(const std::string& sceneName) { return "scenemap/" + sceneName + "/config.ab"; }

    // Stores the parameters of the server's message that moves the player to a scene. They are valid until the game is
    // left.
    void SetSceneEnterParams(const SceneEnterParam& params) {
        enterParam_ = params;
        hasEnterParam_ = true;
    }
    const SceneEnterParam& sceneEnterParams() const { return enterParam_; }
    int currentEnterSceneID() const { return hasEnterParam_ ? enterParam_.Scene_id : -1; }
    int current_camera_param_id() const { return enterParam_.camera_param_id; }
    void SetSceneEnterParamCameraParamID(int cameraID) {
        if (hasEnterParam_) enterParam_.camera_param_id = cameraID;
    }
    sceneconfig* GetCurrentSceneConfig() { return hasEnterParam_ ? GetSceneConfig(enterParam_.Scene_id) : nullptr; }
    bool GetCurSceneEffectSwitch();
    void Cleannup() { hasEnterParam_ = false; }

    // The data that the map editor has stored for the current map. Never null; empty if the map has no such data.
    const std::shared_ptr<const SESceneData>& SceneData() const { return sceneData_; }
    void OnSceneDataLoad(std::shared_ptr<const SESceneData> data) { sceneData_ = std::move(data); }

private:
    template <class Row>
    static RawDataIntDictionary<Row>& Table() {
        FindRow<Row>(0);  // loads the table; if that fails, it is empty
        return TableOf<Row>();
    }
    std::string DataBundle(int sceneID, const char* what);

    SceneEnterParam enterParam_;
    bool hasEnterParam_ = false;
    std::shared_ptr<const SESceneData> sceneData_ = std::make_shared<SESceneData>();
};

}  // namespace client
