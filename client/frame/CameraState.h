// Switches the map camera on and off for several callers. Each caller pushes a state of its own and pops it when it is
// done; the state with the lowest priority value decides.
//
//     CameraStateModule& states = MapCameraLocator::mapCameraStateModule();
//     states.Push(CameraStateType::CutScene, false);          // the map isn't drawn behind the cut-scene
//     states.Pop(CameraStateType::CutScene);
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"

namespace client {

enum class CameraStateType : int32_t { Loading, CutScene, UIActorScene, FromLua, BlurScreenShot, BlurScreen, Active };
BOOST_DESCRIBE_ENUM(CameraStateType, Loading, CutScene, UIActorScene, FromLua, BlurScreenShot, BlurScreen, Active)

struct CameraState {
    CameraStateType stateType = CameraStateType::Loading;
    std::string id;
    int32_t priority = 0;
    bool enableFlag = false;

    static std::string GetID(CameraStateType type);
    static std::string GetID(CameraStateType type, const std::string& instanceID);
    static CameraState GetCameraState(CameraStateType type);
    static CameraState GetCameraState(CameraStateType type, const std::string& instanceID);
    // Replaces the built-in list of states, which defines their priorities and flags. Logs an error and returns false
    // unless the states are in the order of `CameraStateType`.
    static bool SetPreDefines(const std::vector<CameraState>& states);

private:
    static std::vector<CameraState>& PreDefines();
};
BOOST_DESCRIBE_STRUCT(CameraState, (), (stateType, id, priority, enableFlag))

class CameraStateModule {
public:
    std::function<void(bool enabled)> onCameraEnableChanged;

    // Without a camera, states are kept, but each change logs an error.
    explicit CameraStateModule(Camera* camera);

    // Adds a state. If it is in the list already, only its flag changes. Instance ids distinguish several states of one
    // type.
    void Push(CameraStateType type, bool enableFlag);
    void Push(CameraStateType type, const std::string& instanceID, bool enableFlag);
    void Push(CameraStateType type, int32_t instanceID, bool enableFlag);
    void Push(CameraStateType type, const Object& owner, bool enableFlag);
    void Push(const std::string& stringID, int32_t priority, bool enableFlag);
    void Pop(CameraStateType type) { Pop(CameraState::GetID(type)); }
    void Pop(CameraStateType type, const std::string& instanceID) { Pop(CameraState::GetID(type, instanceID)); }
    void Pop(CameraStateType type, int32_t instanceID) { Pop(type, std::to_string(instanceID)); }
    void Pop(const std::string& id);

    bool TryGetCameraState(CameraStateType type, CameraState& state) const;
    bool TryGetCameraState(CameraStateType type, const std::string& instanceID, CameraState& state) const;
    // Gets the state with this id. Returns false and an empty state if there is none.
    bool TryGetCameraState(const std::string& checkID, CameraState& state) const;

private:
    CameraState* Find(const std::string& id);
    void Push(CameraState state, bool enableFlag);
    void Sort();
    void SetTop();

    std::vector<CameraState> m_PriorityList;  // by priority; the first state decides whether the camera is enabled
    const bool m_MissingCamera;
    Ref<Camera> m_Owner;
    bool told_ = true;  // last value given to `onCameraEnableChanged`
};

}  // namespace client
