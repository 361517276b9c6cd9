#include "engine/core/Lists.h"
#include "engine/render/Camera.h"
#include "engine/render/SortingLayers.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"
#include "engine/ui/events/EventSystem.h"

namespace engine {

// ---- conversion between the screen and the plane of a rectangle

Vec2 ScreenPlace::Of(const Vec3& world, const Camera* camera) {
    return camera ? camera->WorldToScreen(world).xy() : world.xy();
}

std::optional<Vec3> ScreenPlace::ToWorld(const RectTransform& rect, const Vec2& screen, const Camera* camera) {
    const Ray ray = camera ? camera->ScreenRay(screen) : Ray{{screen.x, screen.y, -1000}, Vec3::forward};
    // The normal is computed from the x and y axes, since the z axis may be scaled to 0.
    const Matrix4& matrix = rect.localToWorld();
    const Vec3 normal = Cross(matrix.Vector(Vec3::right).normalized(), matrix.Vector(Vec3::up).normalized());
    float distance = 0;
    if (normal.sqrLength() == 0 || std::fabs(Dot(normal, ray.direction)) < 1e-6f) return std::nullopt;
    distance = Dot(rect.position() - ray.origin, normal) / Dot(normal, ray.direction);
    if (camera && distance < 0) return std::nullopt;
    return ray.At(distance);
}

std::optional<Vec2> ScreenPlace::ToLocal(const RectTransform& rect, const Vec2& screen, const Camera* camera) {
    const std::optional<Vec3> world = ToWorld(rect, screen, camera);
    if (!world) return std::nullopt;
    return rect.InverseTransformPoint(*world).xy();
}

bool ScreenPlace::Contains(const RectTransform& rect, const Vec2& screen, const Camera* camera) {
    const std::optional<Vec2> local = ToLocal(rect, screen, camera);
    return local && rect.rect().Contains(*local);
}

// ---- finding the graphics under a pointer

static std::vector<GraphicRaycaster*>& Raycasters() {
    static auto* all = new std::vector<GraphicRaycaster*>;
    return *all;
}
const std::vector<GraphicRaycaster*>& GraphicRaycaster::all() {
    return Raycasters();
}
void GraphicRaycaster::OnEnable() {
    Raycasters().push_back(this);
}
void GraphicRaycaster::OnDisable() {
    std::erase(Raycasters(), this);
}

static bool InsideMasks(const Graphic& graphic, const Vec2& screen, const Camera* camera) {
    for (Transform* at = graphic.transform().parent(); at; at = at->parent())
        if (const RectTransform* rect = RectTransform::From(at);
            rect && rect->roles.mask && !ScreenPlace::Contains(*rect, screen, camera))
            return false;
    return true;
}

// Returns whether a camera draws the canvas. None does if the canvas above isn't drawn.
static bool IsDrawn(const Canvas& canvas) {
    int layers = canvas.kind() == CanvasKind::Overlay ? ~0 : 0;
    for (const Camera* camera : Camera::all())
        if (canvas.kind() == CanvasKind::World || camera == canvas.camera()) layers |= camera->cullingMask;
    for (const Canvas* each = &canvas; each;) {
        if (!each->activeAndEnabled() || !(layers & 1 << each->sceneObject().layer())) return false;
        const Transform* parent = each->transform().parent();
        each = parent ? Canvas::Above(*parent) : nullptr;
    }
    return true;
}

void GraphicRaycaster::Raycast(const Vec2& position, std::vector<RaycastResult>& results) const {
    const Canvas* canvas = GetComponent<Canvas>();
    if (!canvas || !canvas->activeAndEnabled() || !(worksUnseen || IsDrawn(*canvas))) return;
    Camera* camera = canvas->camera();
    if (canvas->kind() != CanvasKind::Overlay && !camera && !(camera = Camera::main())) return;
    const std::optional<Vec2> place = ScreenPlace::ToLocal(canvas->rectTransform(), position, camera);
    if (!place) return;
    const Canvas& sorter = canvas->sorter();
    const std::vector<Graphic*>& graphics = canvas->picture().graphics();
    for (size_t i = graphics.size(); i-- > 0;) {
        Graphic* graphic = graphics[i];
        if (!graphic || !graphic->raycastTarget || !graphic->activeAndEnabled() || !graphic->Covers(*place)) continue;
        if (!CanvasGroup::Touchable(graphic->transform()) || !InsideMasks(*graphic, position, camera)) continue;
        if (!graphic->IsRaycastLocationValid(position, camera)) continue;
        RaycastResult result;
        result.object = &graphic->sceneObject();
        result.camera = camera;
        result.worldPosition = canvas->transform().TransformPoint({place->x, place->y, 0});
        result.cameraDepth = camera ? camera->depth : kInfinity;
        result.sortingLayer = SortingLayers::Place(sorter.sortingLayerId());
        result.sortingOrder = sorter.sortingOrder();
        result.nearness = -canvas->DistanceFrom(camera);
        result.depth = int(i);
        results.push_back(result);
    }
}

// Returns the place in the drawing order among objects with equal sorting: the index of the canvas, then that of each
// parent down to the object.
static std::vector<int> DrawingPath(const SceneObject& object) {
    std::vector<int> path;
    const Canvas* root = Canvas::Above(object.transform());
    if (root) root = &root->rootCanvas();
    for (const Transform* at = &object.transform(); at && (!root || at != &root->transform()); at = at->parent())
        path.push_back(at->siblingIndex());
    path.push_back(IndexOf(Interface::canvases(), root));
    std::reverse(path.begin(), path.end());
    return path;
}

void EventSystem::RaycastAll(const Vec2& position, std::vector<RaycastResult>& results) const {
    for (size_t i = 0; i < Raycasters().size(); ++i) Raycasters()[i]->Raycast(position, results);
    if (results.size() < 2) return;
    std::vector<std::pair<std::vector<int>, RaycastResult>> sorted;
    for (const RaycastResult& result : results) sorted.emplace_back(DrawingPath(*result.object), result);
    std::stable_sort(sorted.begin(), sorted.end(), [](const auto& a, const auto& b) {
        auto key = [](const auto& each) {
            const RaycastResult& met = each.second;
            return std::tie(met.cameraDepth, met.sortingLayer, met.sortingOrder, met.nearness, each.first);
        };
        return key(a) > key(b);
    });
    for (size_t i = 0; i < sorted.size(); ++i) results[i] = sorted[i].second;
}

}  // namespace engine
