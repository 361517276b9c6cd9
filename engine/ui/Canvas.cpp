#include "engine/ui/Canvas.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Render.h"
#include "engine/render/SortingLayers.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Interface.h"

namespace engine {

Canvas* Canvas::Above(const Transform& transform) {
    for (const Transform* at = &transform; at; at = at->parent())
        if (const RectTransform* rect = RectTransform::From(const_cast<Transform*>(at)); rect && rect->roles.canvas)
            return rect->roles.canvas;
    return nullptr;
}

Camera* Canvas::CameraOf(const Transform& transform) {
    const Canvas* canvas = Above(transform);
    return canvas ? canvas->camera() : nullptr;
}

void Canvas::NoteStructure(const Transform& transform) {
    if (Canvas* canvas = Above(transform)) canvas->picture_.NoteStructure();
}

void Canvas::NoteClips(const Transform& transform) {
    if (Canvas* canvas = Above(transform)) canvas->picture_.NoteClips();
}

Canvas& Canvas::rootCanvas() const {
    const Canvas* root = this;
    while (Transform* parent = root->transform().parent()) {
        Canvas* above = Above(*parent);
        if (!above) break;
        root = above;
    }
    return const_cast<Canvas&>(*root);
}

const Canvas& Canvas::sorter() const {
    return overrideSorting_ || isRootCanvas() ? *this : Above(*transform().parent())->sorter();
}

void Canvas::SetKind(CanvasKind kind) {
    kind_ = kind;
    FitScreen();
}
void Canvas::SetCamera(Camera* camera) {
    camera_ = camera;
    FitScreen();
}
void Canvas::SetPlaneDistance(float distance) {
    planeDistance_ = distance;
    FitScreen();
}
void Canvas::SetScaleFactor(float factor) {
    if (!(factor > 0)) throw BadArgument(fmt::format("canvas \"{}\" can't be scaled by {}", name(), factor));
    const bool changes = std::exchange(scaleFactor_, factor) != factor;
    FitScreen();
    if (!changes) return;
    // Texts must be rebuilt, since their glyphs are drawn in exactly the size that they have on the screen.
    for (Graphic* graphic : sceneObject().GetComponentsInChildren<Graphic>()) graphic->SetVerticesDirty();
}
void Canvas::SetReferencePixelsPerUnit(float pixels) {
    if (referencePixelsPerUnit_ == pixels) return;
    referencePixelsPerUnit_ = pixels;
    for (Graphic* graphic : sceneObject().GetComponentsInChildren<Graphic>()) graphic->SetAllDirty();
}

Camera* Canvas::camera() const {
    const Canvas& root = rootCanvas();
    return root.kind_ == CanvasKind::Overlay ? nullptr : root.camera_.get();
}

std::string Canvas::sortingLayerName() const {
    return SortingLayers::Name(sortingLayer_);
}
void Canvas::SetSortingLayerName(std::string_view name) {
    sortingLayer_ = SortingLayers::Id(name);
}
void Canvas::SetOverrideSorting(bool own) {
    if (std::exchange(overrideSorting_, own) == own) return;
    if (Transform* parent = transform().parent()) NoteStructure(*parent);
}

Vec2 Canvas::pixelSize() const {
    const Camera* through = camera();
    return through ? Vec2{float(through->pixelWidth()), float(through->pixelHeight())}
                   : Vec2{float(Render::screenWidth()), float(Render::screenHeight())};
}

float Canvas::DistanceFrom(const Camera* eye) const {
    const Canvas& root = rootCanvas();
    if (root.kind_ == CanvasKind::Camera) return root.planeDistance_;
    if (root.kind_ == CanvasKind::Overlay || !eye) return 0;
    return Dot(root.transform().position() - eye->transform().position(), eye->transform().forward());
}

// Makes the topmost canvas cover the screen: in pixels, or as a plane in front of its camera.
void Canvas::FitScreen() {
    if (!activeAndEnabled() || kind_ == CanvasKind::World || !isRootCanvas()) return;
    const Vec2 pixels = pixelSize();
    RectTransform& rect = rectTransform();
    rect.SetPivot({0.5f, 0.5f});
    rect.SetAnchors({}, {});
    rect.SetSizeDelta(pixels / scaleFactor_);
    Vec3 place{pixels.x / 2, pixels.y / 2, 0};
    Quat turn;
    float unitsPerPixel = 1;
    if (kind_ == CanvasKind::Camera) {
        // Without a camera, the canvas is placed as if its camera had the default settings.
        const Camera* through = camera_.get();
        const float height = !through ? 10
                             : through->orthographic
                                 ? 2 * through->orthographicSize
                                 : 2 * planeDistance_ * std::tan(through->fieldOfView * kDegToRad / 2);
        unitsPerPixel = std::fabs(height) / std::max(1.0f, pixels.y);
        place = through ? through->transform().position() + through->transform().forward() * planeDistance_
                        : Vec3{0, 0, planeDistance_};
        if (through) turn = through->transform().rotation();
    }
    if (SqrDistance(rect.position(), place) > 0) rect.SetPosition(place);
    if (!(rect.rotation() == turn)) rect.SetRotation(turn);
    // A scale of 0 hides the canvas, so it isn't changed here.
    const Vec3 now = rect.localScale();
    const float scale = unitsPerPixel * scaleFactor_;
    if (now.x != scale && !(now.x == 0 && now.y == 0)) rect.SetLocalScale({scale, scale, scale});
}

// Registers the canvas with its object. A disabled canvas stays registered, so that the canvas above doesn't draw its
// graphics.
void Canvas::Awake() {
    rectTransform().roles.canvas = this;
    if (Transform* parent = transform().parent()) NoteStructure(*parent);
}

void Canvas::OnDestroy() {
    RectTransform::Leave(rectTransform().roles.canvas, *this);
    NoteStructure(transform());
}

void Canvas::OnEnable() {
    if (Transform* parent = transform().parent()) NoteStructure(*parent);
    picture_.NoteStructure();
    Interface::Add(*this);
    FitScreen();
}

void Canvas::OnDisable() {
    Interface::Remove(*this);
    picture_.Clear();
}

}  // namespace engine
