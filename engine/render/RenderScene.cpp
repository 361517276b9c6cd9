#include "engine/render/RenderScene.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Lightmaps.h"
#include "engine/render/Renderer.h"

namespace engine {

RenderScene& RenderScene::current() {
    static auto* scene = new RenderScene;
    return *scene;
}

void RenderScene::Add(Renderer& renderer) {
    renderer.row_ = int(rows_.size());
    rows_.emplace_back();
    renderers_.push_back(&renderer);
    NoteChange(renderer);
}

void RenderScene::Remove(Renderer& renderer) {
    if (renderer.row_ < 0) return;
    ++edition_;
    Unfollow(renderer);
    const size_t row = size_t(std::exchange(renderer.row_, -1));
    rows_[row] = rows_.back();
    renderers_[row] = renderers_.back();
    if (renderers_[row] != &renderer) renderers_[row]->row_ = int(row);
    rows_.pop_back();
    renderers_.pop_back();
}

void RenderScene::NoteChange(Renderer& renderer) {
    if (renderer.row_ < 0) return;
    ++edition_;
    if (!std::exchange(renderer.changed_, true)) changed_.push_back(&renderer);
}

uint64_t RenderScene::edition() const {
    return edition_ + Lightmaps::changes;
}

void RenderScene::SetBounds(const Renderer& renderer, const Bounds& bounds) {
    if (renderer.row_ >= 0) rows_[size_t(renderer.row_)].bounds = bounds;
}

void RenderScene::Follow(Renderer& renderer, const Transform& transform) {
    Unfollow(renderer);
    const size_t slot = Ref<const Transform>(&transform).identity() >> 32;
    if (slot >= followers_.size()) followers_.resize(slot + 64);
    renderer.followed_ = slot;
    renderer.nextFollower_ = std::exchange(followers_[slot], &renderer);
    const_cast<Transform&>(transform).Watch(Transform::Watcher::Drawing);
    transform.localToWorld();  // movements are reported only after the matrix was read
}

void RenderScene::Unfollow(Renderer& renderer) {
    const size_t slot = std::exchange(renderer.followed_, 0);
    if (!slot) return;
    Renderer** link = &followers_[slot];
    while (*link != &renderer) link = &(*link)->nextFollower_;
    *link = renderer.nextFollower_;
}

void RenderScene::Rebuild(Renderer& renderer) {
    renderer.changed_ = false;
    if (renderer.row_ < 0) return;
    Follow(renderer, renderer.boundsTransform());
    rows_[size_t(renderer.row_)].layer = 1u << renderer.sceneObject().layer();
    renderer.Rebuild();
    renderer.Place();
    rows_[size_t(renderer.row_)].isLeftOutInPart = IsLeftOutInPart(renderer);
}

void RenderScene::Update() {
    if (std::exchange(orderSeen_, Material::orderChanges) != Material::orderChanges)
        for (Renderer* renderer : renderers_)
            for (DrawBatch& batch : renderer->batches_) batch.ForgetOrder();
    if (std::exchange(meshesSeen_, Mesh::boundsChanges) != Mesh::boundsChanges)
        for (Renderer* renderer : renderers_)
            if (Mesh* mesh = renderer->drawnMesh(); mesh && mesh->version() != renderer->meshVersion_)
                NoteChange(*renderer);
    if (std::exchange(lightmapsSeen_, Lightmaps::changes) != Lightmaps::changes)
        for (Renderer* renderer : renderers_) NoteChange(*renderer);
    for (size_t i = 0; i < changed_.size(); ++i)
        if (Renderer* renderer = changed_[i].get()) Rebuild(*renderer);
    changed_.clear();
    if (std::exchange(layersSeen_, SceneObject::layerChanges()) != SceneObject::layerChanges())
        for (size_t i = 0; i < rows_.size(); ++i) {
            rows_[i].layer = 1u << renderers_[i]->sceneObject().layer();
            renderers_[i]->PlaceLayer();
        }
    for (const Ref<Transform>& ref : Transform::TakeMoved(Transform::Watcher::Drawing)) {
        Transform* moved = ref.get();
        const size_t slot = ref.identity() >> 32;
        Renderer* follower = slot < followers_.size() ? followers_[slot] : nullptr;
        if (!moved) {  // the transform was destroyed, so its followers look for another one
            for (Renderer* next; follower; follower = next) {
                next = follower->nextFollower_;
                Rebuild(*follower);
            }
            continue;
        }
        moved->localToWorld();  // its next movement is reported only after the matrix was read
        if (!follower)          // the object's transform was replaced by one of another type
            for (const std::unique_ptr<Component>& component : moved->sceneObject().components())
                if (auto* renderer = dynamic_cast<Renderer*>(component.get()); renderer && renderer->row_ >= 0)
                    Rebuild(*renderer);
        for (; follower; follower = follower->nextFollower_) follower->Place();
    }
}

void RenderScene::Collect(const Camera& camera, DrawList& list) {
    ++edition_;
    const Frustum frustum = camera.frustum();
    const Vec3 eye = camera.transform().position(), forward = camera.transform().forward();
    const uint32_t mask = uint32_t(camera.cullingMask);
    const bool flat = camera.orthographic, byLayer = camera.hasLayerDistances();
    const int frame = Time::frameCount();
    std::array<Vec3, 6> reach;
    for (size_t i = 0; i < 6; ++i) {
        const Vec3& n = frustum.planes[i].normal;
        reach[i] = {std::fabs(n.x), std::fabs(n.y), std::fabs(n.z)};
    }
    for (size_t i = 0; i < rows_.size(); ++i) {
        const Row& row = rows_[i];
        if (!(row.layer & mask)) continue;
        bool inside = true;
        for (size_t side = 0; side < 6 && inside; ++side)
            inside = frustum.planes[side].Distance(row.bounds.center) + Dot(reach[side], row.bounds.extents) >= 0;
        if (!inside || (byLayer && !camera.ReachesLayer(row.layer, row.bounds))) continue;
        Renderer& renderer = *renderers_[i];
        if (renderer.shadowCastingMode == ShadowCastingMode::ShadowsOnly && !camera.drawsShadowsOnly) continue;
        renderer.drawnFrame_ = frame;
        if (renderer.preparesItself_) renderer.Prepare(camera);
        if (row.isLeftOutInPart) LeaveOut(renderer, row, camera);
        const Vec3 way = (renderer.sortsByPivot_ ? renderer.transform().position() : row.bounds.center) - eye;
        const float distance = flat ? Dot(way, forward) : way.sqrLength();
        for (DrawBatch& batch : renderer.batches_) {
            batch.object.layer.z = renderer.receiveShadows ? 0 : 1;
            list.Add(batch, distance);
        }
    }
}

static bool IsSolid(const DrawBatch& batch) {
    return batch.material && batch.material->queue() <= DrawList::skyQueue;
}

bool RenderScene::CollectCasters(const Camera& camera, int layers, const Matrix4& toLight, Bounds& area,
                                 DrawList& list) {
    ++edition_;
    const uint32_t mask = uint32_t(camera.cullingMask & layers);
    const Vec3 low = area.min(), high = area.max();
    std::optional<Bounds> all;
    for (size_t i = 0; i < rows_.size(); ++i) {
        const Row& row = rows_[i];
        if (!(row.layer & mask)) continue;
        const Bounds box = row.bounds.Transformed(toLight);
        const Vec3 from = box.min(), to = box.max();
        // The light looks along -z, so a box with a greater z lies between the area and the light.
        if (from.x > high.x || to.x < low.x || from.y > high.y || to.y < low.y || to.z < low.z) continue;
        Renderer& renderer = *renderers_[i];
        // Ribbons and particles have no mesh of their own and never cast shadows, and neither do blended materials.
        if (renderer.shadowCastingMode == ShadowCastingMode::Off || !renderer.drawnMesh() ||
            std::ranges::none_of(renderer.batches_, IsSolid))
            continue;
        if (renderer.preparesItself_) renderer.Prepare(camera);
        if (row.isLeftOutInPart) LeaveOut(renderer, row, camera, false);
        for (DrawBatch& batch : renderer.batches_)
            if (IsSolid(batch)) list.Add(batch, 0);
        all ? all->Encapsulate(box) : void(all = box);
    }
    if (!all) return false;
    const Vec3 start = all->min(), end = all->max();
    area = Bounds::MinMax({std::max(low.x, start.x), std::max(low.y, start.y), low.z},
                          {std::min(high.x, end.x), std::min(high.y, end.y), std::max(low.z, end.z)});
    return true;
}

}  // namespace engine
