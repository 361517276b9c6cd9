// The canvas of the numbers and words that fly up over creatures. Texts are queued: one starts in each frame, and the
// oldest are dropped when too many wait.
//
//     CSGUIHUDTextCanvas::Instance()->SpawnSpriteText(0, wolf.FloatingTextPosition(), "-125", away, 0);
//
// Texts become children of one of three roots: root 0 is this canvas, cut-scenes set the others.
#pragma once

#include "client/hud/IHUDTextCanvas.h"
#include "client/hud/floating/HUDControllerPrefab.h"
#include "engine/core/Claimed.h"
#include "engine/ui/Canvas.h"

namespace client {

class SpawnPool;

class CSGUIHUDTextCanvas : public Component, public IHUDTextCanvas, public CSGUIHUDTextManager {
public:
    static constexpr int HUDRootCount = 3;

    Ref<Transform> caculatePostionNode;  // its z is the depth of all texts
    // limitCount: number of queued texts above which the oldest is dropped; below 0: unlimited
    int uiCameraIndex = 0, limitCount = 60;
    std::vector<HUDControllerPrefab> SpriteTextPrefabsData;
    std::vector<NewHUDControllerPrefab> NewHUDPrefab;  // templates whose texts return to the pool by themselves
    Ref<SceneObject> m_AuditingModeLoader;             // activated while the auditing mode is on

    static CSGUIHUDTextCanvas* Instance() { return instance_.get(); }

    // Queues a text. Does nothing if there is no root `parentIndex`.
    void SpawnSpriteText(int which, const Vec3& position, const std::string& number, const Vec3& direction,
                         int parentIndex) override;
    void SpawnSprite(int which, const Vec3& position, const Vec3& dir, int parentIndex) {
        SpawnSpriteText(which, position, "", dir, parentIndex);
    }
    void SetItemText(CSGUIHUDController& item, int which, const std::string& number);
    // Returns the position on the canvas of a point in the world.
    Vec3 GetGUIPosition(const Vec3& worldPos) override;
    // Activates or deactivates the interface's camera `cameraIndex`. While it is active, it replaces the map's camera
    // when world positions are converted. `depth` is the new drawing order of the camera that draws this canvas.
    void ChangeCalculateCamera(int cameraIndex, bool activeState, float depth);

    void PreloadSpriteText(int preloadCount, int which, int whichParent);
    void PreloadNewSpriteText(int preloadCount, int which, int whichParent);

    struct Roots {
        std::array<Ref<Transform>, HUDRootCount> at;
        int active = 0;  // index of the root that was set last
        bool operator==(const Roots&) const = default;
    };
    // Shows the floating texts below these roots instead of the usual ones, for as long as the claim is held.
    void FlyOn(const Roots& roots, Claim<Roots>& claim) { claim.Set(roots_, roots); }
    void SetHUDParent(int index, Transform* t);
    void EnableMainHUD(bool flag) { SetHUDParent(0, flag ? &transform() : nullptr); }
    void Clear() { ClearHUD(shown_.active); }
    void ClearHUD(int index);
    void ClearBuffer();  // drops the queue and all texts, whatever their root
    // Do nothing: floating texts continue while a map loads, unless they are cleared.
    void Pause() {}
    void Resume() {}

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUIHUDTextCanvas, (Component),
                         (caculatePostionNode, uiCameraIndex, limitCount, SpriteTextPrefabsData, NewHUDPrefab,
                          m_AuditingModeLoader, SpawnSpriteText, SpawnSprite, ChangeCalculateCamera, PreloadSpriteText,
                          SetHUDParent, EnableMainHUD, Clear, ClearHUD, ClearBuffer, Pause, Resume),
                         (), ())

private:
    struct FlowText {
        int which = 0;
        Vec3 position;
        std::string number;
        Vec3 direction;
        int parentIndex = 0;
    };
    Transform* Root(int index) const {
        return index >= 0 && index < HUDRootCount ? shown_.at[size_t(index)].get() : nullptr;
    }
    void ChangeRoots(const Roots& roots);
    template <class Record>
    void Register(Record& record, int number, std::map<int, Record*>& lookup);
    Camera* CalculateCamera() const;
    CSGUIHUDController* Spawn(const FloatingTextTemplate& record, Transform& parent);
    void Preload(const FloatingTextTemplate& record, int count, Transform& parent);
    void StartNext();
    void SpawnSpriteText_Impl(const FlowText& text);
    void NewSpawnSpriteText_Impl(const FlowText& text, Transform& parent);
    void WakeAuditingMode();

    static inline Ref<CSGUIHUDTextCanvas> instance_;
    Roots shown_;
    Claimed<Roots> roots_{{}, {this, &CSGUIHUDTextCanvas::ChangeRoots}};
    std::vector<FlowText> m_FlowTextQueue;
    std::vector<Ref<CSGUIHUDController>> m_UpdatingHUDController;
    std::map<int, HUDControllerPrefab*> m_SpriteTextPrefabsLookup;
    std::map<int, NewHUDControllerPrefab*> m_NewSpriteTextPrefabsLookup;
    Ref<SpawnPool> m_SpawnPool;
    Ref<Camera> calculateGUIPosSceneCamera;
    float m_BornPositionZ = 0;
};

}  // namespace client
