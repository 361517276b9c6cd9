/*
 * Runs the UI step of a frame and supplies the canvases to the renderer. One shared State holds
 * the enabled canvases and the lists of graphics and groups that reported a change. Update empties
 * those lists in a fixed order: layout and meshes until nothing is dirty, then movement, then
 * alpha, and last the canvases themselves. Collect later picks the root canvases that belong to a
 * view and lets their pictures fill the draw list.
 */
#include "engine/ui/Interface.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/input/Gestures.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/InterfaceKinds.h"
#include "engine/ui/InterfaceShaders.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/immediate/ImmediateDrawer.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/TextMeshRenderer.h"

namespace engine {
namespace {

constexpr int maxRounds = 16;  // limit for components that keep changing each other

struct State : CanvasSource {
    std::vector<Canvas*> canvases;
    // New reports go to `dirty` while Update goes through `working`, so a report made during a
    // rebuild can't disturb the loop.
    std::vector<Ref<Graphic>> dirty, working;
    std::vector<Ref<Transform>> fading;
    int64_t built = 0;

    void Collect(const CanvasView& view, DrawList& list) override {
        const int layers = view.overlay() ? ~0 : view.camera()->cullingMask;
        // Static, so that its memory is reused from one view to the next.
        static std::vector<std::pair<float, Canvas*>> seen;
        seen.clear();
        for (Canvas* each : canvases) {
            Canvas& canvas = *each;
            if (!canvas.isRootCanvas()) continue;
            const bool overlay = canvas.kind() == CanvasKind::Overlay;
            if (overlay != view.overlay()) continue;
            // The shift binds before the `&`: a canvas on layer 5 is tested with 1 << 5 = 32.
            if (!(layers & 1 << canvas.sceneObject().layer())) continue;
            // Only canvases of the Camera kind are tied to one camera. Others that aren't overlays
            // go to any camera whose mask has their layer.
            if (canvas.kind() == CanvasKind::Camera && canvas.camera() != view.camera()) continue;
            seen.emplace_back(canvas.DistanceFrom(view.camera()), &canvas);
        }
        // Farthest first, so that nearer canvases are collected later. Canvases at equal distance
        // keep the order in which they were added.
        std::stable_sort(seen.begin(), seen.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
        for (auto [distance, canvas] : seen)
            const_cast<CanvasPicture&>(canvas->picture())
                .Collect(view.overlay(), layers, canvas->sortingLayerId(), canvas->sortingOrder(), list);
    }
};
State& state() {
    // Never deleted, so it is still valid for objects that are destroyed while the program exits.
    static auto* state = new State;
    return *state;
}

}  // namespace

// Returns the object that the main camera sees at that point, if it has a collider.
static SceneObject* PickScene(const Vec2& position) {
    constexpr float reach = 1000;
    const Camera* eye = Camera::main();
    RaycastHit hit;
    return eye && Physics::Raycast(eye->ScreenRay(position), reach, hit) ? &hit.collider->sceneObject() : nullptr;
}

void InstallInterface(World& world) {
    RegisterInterfaceTypes();
    AddInterfaceKinds();
    InterfaceShaders::Install();
    Gestures::pickScene = PickScene;
    // Removed first, so that installing again doesn't leave the same source registered twice.
    CanvasSources::Remove(&state());
    CanvasSources::Add(&state());
    world.OnPhase(Phase::LateUpdate, "immediate drawing", [] { ImmediateDrawer::RunAll(); });
    world.OnPhase(Phase::Interface, "interface", [] { Interface::Update(); });
}

void Interface::Add(Canvas& canvas) {
    state().canvases.push_back(&canvas);
}
void Interface::Remove(Canvas& canvas) {
    std::erase(state().canvases, &canvas);
}
void Interface::NoteDirty(Graphic& graphic) {
    state().dirty.push_back(&graphic);
}
void Interface::NoteFade(Transform& top) {
    state().fading.push_back(&top);
}
const std::vector<Canvas*>& Interface::canvases() {
    return state().canvases;
}
int64_t Interface::meshesBuilt() {
    return state().built;
}

// Logs a standard exception with the component's description and carries on, so that one failing
// component doesn't end the UI step for the rest.
static void Guarded(Component& component, const char* what, auto call) {
    try {
        call();
    } catch (const std::exception& e) {
        LogException(e, fmt::format("{} of {}", what, component.Describe()));
    }
}

// Notifies the canvases that a transform has moved, together with everything below it.
void Interface::Follow(Transform& moved) {
    if (const RectTransform* rect = RectTransform::From(&moved)) {
        if (rect->roles.mask) Canvas::NoteClips(*rect);
        // a group drawn as a block: its canvas notices the movement itself
        if (rect->roles.group && rect->roles.group->place_.canvas) return;
        if (Graphic* graphic = rect->roles.graphic; graphic && graphic->place_.canvas)
            graphic->place_.canvas->picture_.Move(*graphic);
    }
    for (Transform* child : moved.children()) Follow(*child);
}

// Applies the alpha of groups to everything below, including nested canvases.
void Interface::Fade(Transform& transform, float alpha) {
    if (!transform.sceneObject().activeInHierarchy()) return;
    if (const RectTransform* rect = RectTransform::From(&transform)) {
        // The canvas gets the alpha from above, before a group on the same object changes it.
        if (rect->roles.canvas) rect->roles.canvas->inheritedAlpha_ = alpha;
        if (CanvasGroup* group = rect->roles.group) {
            // A group drawn as a block passes the alpha to its picture as a whole, so nothing
            // below it is visited.
            if (group->place_.canvas) return group->place_.canvas->picture_.Fade(*group, alpha);
            alpha = group->AlphaBelow(alpha);
        }
        if (Graphic* graphic = rect->roles.graphic; graphic && graphic->place_.canvas)
            graphic->place_.canvas->picture_.Fade(*graphic, alpha);
    }
    for (size_t i = 0; i < transform.children().size(); ++i) Fade(*transform.children()[i], alpha);
}

void Interface::Update() {
    State& all = state();
    // These steps come before the rounds, so that graphics they mark are rebuilt in the same
    // update.
    Selectable::FadeAll(Time::unscaledDelta());
    TextMeshRenderer::UpdateAll();
    for (size_t i = 0; i < all.canvases.size(); ++i) all.canvases[i]->FitScreen();

    // If building A marks B, round 0 builds A, round 1 builds B, and round 2 finds nothing and
    // stops. What is still dirty after the last round stays listed for the next update.
    for (int round = 0; round < maxRounds; ++round) {
        Layout::Run();
        if (all.dirty.empty()) break;
        all.working.swap(all.dirty);
        // After the swap this holds the previous round's graphics, which would otherwise be
        // visited again.
        all.dirty.clear();
        for (const Ref<Graphic>& each : all.working) {
            Graphic* graphic = each.get();
            if (!graphic) continue;
            if (!graphic->activeAndEnabled()) {  // a disabled graphic is added again when it is enabled
                // Left set, the flags would keep OnEnable from listing the graphic again, because
                // the setters report only when a flag changes.
                graphic->verticesDirty_ = graphic->materialDirty_ = false;
                continue;
            }
            if (std::exchange(graphic->materialDirty_, false) && graphic->place_.canvas)
                graphic->place_.canvas->picture_.NoteStructure();
            // A change of material alone needs no new mesh. A second entry for the same graphic
            // also ends here.
            if (!graphic->verticesDirty_) continue;
            ++all.built;
            Guarded(*graphic, "OnPopulateMesh", [&] { graphic->Rebuild(); });
            // Building runs code of derived classes and effects, which may have destroyed the
            // graphic or taken it off its canvas.
            if (graphic->alive() && graphic->place_.canvas) graphic->place_.canvas->picture_.Refresh(*graphic);
        }
    }

    for (size_t i = 0; i < all.canvases.size(); ++i)
        all.canvases[i]->picture_.Follow(all.canvases[i]->transform().localToWorld());
    for (const Ref<Transform>& each : Transform::TakeMoved(Transform::Watcher::Interface))
        if (each) Follow(*each);
    // Starts with the alpha of the groups above `top`, or 1 at the root; Fade then applies the
    // group's own.
    for (const Ref<Transform>& top : all.fading)
        if (top) Fade(*top, top->parent() ? CanvasGroup::AlphaAt(*top->parent()) : 1);
    all.fading.clear();
    for (size_t i = 0; i < all.canvases.size(); ++i) all.canvases[i]->picture_.FollowBlocks(*all.canvases[i]);
    // Updating a canvas can show that a nested one has to be updated again.
    bool again = true;
    for (int round = 0; again && round < maxRounds; ++round) {
        again = false;
        for (size_t i = 0; i < all.canvases.size(); ++i) {
            Canvas& canvas = *all.canvases[i];
            // `|=` doesn't short-circuit, so a canvas is settled even if an earlier one already
            // asked for another round.
            Guarded(canvas, "drawing", [&] { again |= canvas.picture_.Settle(canvas); });
        }
    }
    for (size_t i = 0; i < all.canvases.size(); ++i) all.canvases[i]->picture_.PlaceBlocks();
}

}  // namespace engine
