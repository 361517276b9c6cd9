/*
 * Tracks which registered boxes the map's camera sees. The static functions only queue changes,
 * because worker threads may be reading the registered objects. Update() applies the queues and
 * starts a job that writes TestResult and CameraDistance, and LateUpdate() waits for it, copies
 * the result to IsEnable and calls EnableMethod where it changed.
 */
#include "client/render/culling/FrustumCullingManager.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Transform.h"
#include "engine/jobs/ParallelFor.h"

namespace client {

FrustumCullingManager& FrustumCullingManager::Running() {
    if (!_instance) throw InvalidOperation("FrustumCullingManager没有启动");
    return *_instance;
}
void FrustumCullingManager::Add(FrustumCullingStruct data) {
    Running()._addList.push_back(std::move(data));
}
// Also drops additions and bounds that are still queued for this handle. Removals are applied
// before additions, so calling Remove() and then Add() in one frame replaces the object.
void FrustumCullingManager::Remove(int64_t handle) {
    std::erase_if(Running()._addList, [handle](const FrustumCullingStruct& each) { return each.Handle == handle; });
    Running()._updateBoundList.erase(handle);
    Running()._removeList.push_back(handle);
}
void FrustumCullingManager::UpdateBounds(int64_t handle, const Bounds& bounds) {
    Running()._updateBoundList[handle] = bounds;
}

bool FrustumCullingManager::QueryVisiable(int64_t handle) {
    const auto& things = Running()._cullingThingsList;
    auto found = things.find(handle);
    return found != things.end() && found->second->IsEnable;
}
int FrustumCullingManager::QueryLOD(int64_t handle) {
    const auto& things = Running()._cullingThingsList;
    auto found = things.find(handle);
    if (found == things.end()) return NOTFOUND;
    if (!found->second->IsEnable) return OUTSIDE;
    if (!found->second->data.LODLevel) throw InvalidOperation("没有设置LODLEVEL数据");
    const std::vector<float>& levels = *found->second->data.LODLevel;
    // With levels 20 and 60, a distance of 10 gives 0, 20 gives 1, and 60 or more gives 3.
    const auto level = std::upper_bound(levels.begin(), levels.end(), found->second->CameraDistance);
    return level == levels.end() ? int(levels.size()) + 1 : int(level - levels.begin());
}

// Applies the queued changes. Each queue is emptied before it is processed, so that a faulty entry is logged only once.
void FrustumCullingManager::CollectCullingThings() {
    for (int64_t handle : std::exchange(_removeList, {})) _cullingThingsList.erase(handle);
    for (FrustumCullingStruct& each : std::exchange(_addList, {})) {
        // If the handle is already registered, the old object stays and the new data is discarded.
        auto [place, isNew] = _cullingThingsList.try_emplace(each.Handle);
        if (isNew)
            place->second = std::make_unique<CullingThingModel>(CullingThingModel{std::move(each)});
        else
            LogError("重复添加视锥裁剪 handle:{}", each.Handle);
    }
    // Bounds come after additions, so an object can be added and moved in the same frame.
    for (const auto& [handle, bounds] : std::exchange(_updateBoundList, {})) {
        auto found = _cullingThingsList.find(handle);
        if (found != _cullingThingsList.end())
            found->second->data.Bounds = bounds;
        else
            LogError("找不到handle：{}", handle);
    }
    // Removed objects have left dangling pointers here, so the list is rebuilt before each job.
    rows_.clear();
    for (const auto& [handle, thing] : _cullingThingsList) rows_.push_back(thing.get());
}

void FrustumCullingManager::Update() {
    Complete();
    CollectCullingThings();
    if (!mapCamera || rows_.empty()) return;
    // The planes and the eye are copied into the job, which therefore never touches the camera.
    _jobHandle = ThreadPool::Shared().Start(
        [this, planes = mapCamera->frustum().planes, eye = mapCamera->transform().position()](const Job&) {
            ParallelFor(rows_.size(), 1024, [&](size_t begin, size_t end) {
                for (size_t i = begin; i < end; ++i) {
                    const Bounds& box = rows_[i]->data.Bounds;
                    // Half the diagonal of the box, so the test uses the sphere around it. Extents
                    // of 3, 4 and 0 give 5, and the box counts as outside once its centre is more
                    // than 5 behind a plane. A box just outside the view may still pass.
                    const float reach = box.extents.length();
                    rows_[i]->TestResult = std::all_of(planes.begin(), planes.end(), [&](const Plane& plane) {
                        return plane.Distance(box.center) >= -reach;
                    });
                    rows_[i]->CameraDistance = Distance(box.center, eye);
                }
            });
        });
}

void FrustumCullingManager::LateUpdate() {
    if (!_jobHandle) return;
    Complete();
    for (CullingThingModel* thing : rows_) {  // callbacks only change the queues, never this list
        // IsEnable is updated even without a callback. It starts as false, so an object that is
        // outside from the beginning gets no call.
        if (std::exchange(thing->IsEnable, thing->TestResult) == thing->TestResult || !thing->data.EnableMethod)
            continue;
        try {
            thing->data.EnableMethod(thing->IsEnable);
        } catch (const std::exception& e) {
            LogException(e, "culling");
        }
    }
}

void FrustumCullingManager::Complete() {
    if (JobHandle job = std::exchange(_jobHandle, nullptr)) job->Wait();
}

}  // namespace client
