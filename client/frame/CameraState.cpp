// Decides whether the map camera is on while several callers want it on or off: the state with the lowest priority
// value wins.
#include "client/frame/CameraState.h"
#include "engine/core/Log.h"
#include "engine/core/Type.h"

namespace client {

std::vector<CameraState>& CameraState::PreDefines() {
    using enum CameraStateType;
    static std::vector<CameraState> states{
        {Loading, "", 0, false},
        {CutScene, "", 100, false},
        {UIActorScene, "", 200, false},
        {FromLua, "", 300, false},
        {BlurScreenShot, "", 400, true},
        {BlurScreen, "", 500, false},
        {Active, "", std::numeric_limits<int32_t>::max(), true},
    };
    return states;
}

bool CameraState::SetPreDefines(const std::vector<CameraState>& states) {
    bool complete = states.size() >= PreDefines().size();
    for (size_t i = 0; complete && i < PreDefines().size(); ++i) complete = states[i].stateType == CameraStateType(i);
    if (complete)
        PreDefines() = states;
    else
        LogError("the camera's states stay as they are: the new table lacks a kind or has them in another order");
    return complete;
}

std::string CameraState::GetID(CameraStateType type) {
    return TypeOf<CameraStateType>().EnumName(int(type));
}
std::string CameraState::GetID(CameraStateType type, const std::string& instanceID) {
    return GetID(type) + "_" + instanceID;
}

CameraState CameraState::GetCameraState(CameraStateType type) {
    CameraState state = PreDefines().at(size_t(type));
    state.id = GetID(type);
    return state;
}
CameraState CameraState::GetCameraState(CameraStateType type, const std::string& instanceID) {
    CameraState state = GetCameraState(type);
    state.id = GetID(type, instanceID);
    return state;
}

CameraStateModule::CameraStateModule(Camera* camera)
    : m_PriorityList{CameraState::GetCameraState(CameraStateType::Active)}, m_MissingCamera(!camera), m_Owner(camera) {}

void CameraStateModule::Push(CameraStateType type, bool enableFlag) {
    Push(CameraState::GetCameraState(type), enableFlag);
}
void CameraStateModule::Push(CameraStateType type, const std::string& instanceID, bool enableFlag) {
    Push(CameraState::GetCameraState(type, instanceID), enableFlag);
}
void CameraStateModule::Push(CameraStateType type, int32_t instanceID, bool enableFlag) {
    Push(type, std::to_string(instanceID), enableFlag);
}
void CameraStateModule::Push(CameraStateType type, const Object& owner, bool enableFlag) {
    Push(type, owner.instanceId(), enableFlag);
}

void CameraStateModule::Push(CameraState state, bool enableFlag) {
    if (CameraState* found = Find(state.id)) {
        found->enableFlag = enableFlag;
    } else {
        state.enableFlag = enableFlag;
        // among equal priorities the latest state wins
        m_PriorityList.insert(m_PriorityList.begin(), std::move(state));
        Sort();
    }
    SetTop();
}

void CameraStateModule::Push(const std::string& stringID, int32_t priority, bool enableFlag) {
    // A state with the same id but another priority is replaced.
    std::erase_if(m_PriorityList, [&](auto& each) { return each.id == stringID && each.priority != priority; });
    Push({.id = stringID, .priority = priority}, enableFlag);
}

void CameraStateModule::Pop(const std::string& id) {
    // The default state stays in the list, so that there is always one that decides.
    if (id == CameraState::GetID(CameraStateType::Active)) return;
    auto found = std::find_if(m_PriorityList.begin(), m_PriorityList.end(), [&](auto& each) { return each.id == id; });
    // After the map was unloaded, callers may still pop their states: not worth an error.
    if (found == m_PriorityList.end() && m_MissingCamera) return;
    if (found != m_PriorityList.end()) m_PriorityList.erase(found);
    SetTop();
}

CameraState* CameraStateModule::Find(const std::string& id) {
    for (CameraState& each : m_PriorityList)
        if (each.id == id) return &each;
    return nullptr;
}

bool CameraStateModule::TryGetCameraState(CameraStateType type, CameraState& state) const {
    return TryGetCameraState(CameraState::GetID(type), state);
}
bool CameraStateModule::TryGetCameraState(CameraStateType type, const std::string& instanceID,
                                          CameraState& state) const {
    return TryGetCameraState(CameraState::GetID(type, instanceID), state);
}
bool CameraStateModule::TryGetCameraState(const std::string& checkID, CameraState& state) const {
    const CameraState* found = const_cast<CameraStateModule*>(this)->Find(checkID);
    state = found ? *found : CameraState();
    return found;
}

void CameraStateModule::Sort() {
    std::stable_sort(m_PriorityList.begin(), m_PriorityList.end(),
                     [](const CameraState& a, const CameraState& b) { return a.priority < b.priority; });
}

void CameraStateModule::SetTop() {
    if (m_MissingCamera) return LogError("Missing Camera");
    const bool flag = m_PriorityList.front().enableFlag;
    if (!m_Owner) return;
    // SetEnabled is called even if the flag hasn't changed. The callback gets every change of the flag, even while a
    // claim keeps the camera off.
    m_Owner->SetEnabled(flag);
    if (std::exchange(told_, flag) != flag && onCameraEnableChanged) onCameraEnableChanged(flag);
}

}  // namespace client
