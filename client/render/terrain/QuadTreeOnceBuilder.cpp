#include "client/render/terrain/QuadTreeOnceBuilder.h"

#include "client/frame/GameFrame.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Naming.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/tween/Tween.h"

namespace client {
// Makes the items that the file names, and hides what they stand for.
class QuadTreeOnceBuilder::Reader : public Hearthkit::Quadtree::IQuadTreeLoadFromFileBuilder<QuadTreeOnceNodeData> {
public:
    explicit Reader(QuadTreeOnceBuilder& owner)
        : owner_(owner), layer_(std::max(0, Layers::Number(owner.m_InvisibleLayerName))) {}
    std::unique_ptr<Hearthkit::Quadtree::QuadTreeNode<QuadTreeOnceNodeData>> CreateQuadTreeNode() override {
        return std::make_unique<QuadTreeNodeOnce<QuadTreeOnceNodeData>>();
    }
    QuadTreeOnceNodeData* CreateHasRect(int id, float x, float y, float size) override {
        if (id < 0 || id >= int(owner_.m_TargetRenderers.size()))
            throw FormatError(fmt::format("there is no renderer {} to appear", id));
        auto& item = *owner_.m_QuadTreeOnceNodeData.emplace_back(std::make_unique<QuadTreeOnceNodeData>());
        item.place = {x, y, size, size};
        item.number = id;
        Renderer* renderer = owner_.m_TargetRenderers[size_t(id)].get();
        // One below two roots is named twice, but only once it stands as it should.
        if (renderer && hidden_.insert(&renderer->transform()).second) item.target = &renderer->transform();
        owner_.Hide(item, layer_);
        return &item;
    }

private:
    QuadTreeOnceBuilder& owner_;
    const int layer_;
    std::unordered_set<const Transform*> hidden_;
};

void QuadTreeOnceBuilder::Start() {
    if (!m_SystemEnabled) return;
    if (!m_QuadTreeData) return SetEnabled(false);
    if (!m_CurrentQuadTreeOnceBuilderProfile)
        m_CurrentQuadTreeOnceBuilderProfile = MakeAsset<QuadTreeOnceBuilderProfile>();
    m_DelayGameObjectSetActive = std::make_unique<DelayGameObjectSetActiveModule>(
        [this](Ref<SceneObject>& dust) { m_DustEffectInstancePool.push_back(dust); }, nullptr);
    ReadFile();
}

// With a damaged file the map looks as if it had none.
void QuadTreeOnceBuilder::ReadFile() {
    m_Quadtree = std::make_unique<QuadTreeOnce<QuadTreeOnceNodeData>>(Rect{0, 0, m_TreeSize.x, m_TreeSize.y});
    m_QuadTreeOnceNodeData.clear();
    try {
        BinaryReader in(m_QuadTreeData->bytes(), m_QuadTreeData->name());
        Reader reader(*this);
        m_Quadtree->ReadFromFile(in, reader);
    } catch (const std::exception& e) {
        LogException(e, name());
        ShowAll();
        m_Quadtree.reset();
    }
}

void QuadTreeOnceBuilder::Hide(QuadTreeOnceNodeData& item, int invisibleLayer) {
    if (!item.target) return;
    item.localPosition = item.target->localPosition();
    item.localScale = item.target->localScale();
    item.position = item.target->position();
    item.layer = item.target->sceneObject().layer();
    item.target->SetLocalScale(Vec3::zero);
    item.target->sceneObject().SetLayer(invisibleLayer);
}

void QuadTreeOnceBuilder::ShowAll() {
    for (const auto& item : m_QuadTreeOnceNodeData) {
        if (!item->target) continue;
        Tweens::KillAll({.target = item->target.get()});
        item->target->SetLocal(item->localPosition, item->target->localRotation(), item->localScale);
        item->target->sceneObject().SetLayer(item->layer);
    }
}

void QuadTreeOnceBuilder::Restart() {
    if (!m_Quadtree) return;
    ShowAll();
    ReadFile();
    m_QueryTargetCenter.reset();
}
void QuadTreeOnceBuilder::OnDestroy() {
    for (const auto& item : m_QuadTreeOnceNodeData)
        if (item->IsDead && item->target) Tweens::KillAll({.target = item->target.get()});
}

void QuadTreeOnceBuilder::SetQueryBoundsSize(float x, float y, float forwardScale) {
    m_QueryBounds = Bounds::FromSize(m_QueryBounds.center, {x, m_QueryBounds.size().y, y});
    m_ForwardScale = forwardScale;
}
void QuadTreeOnceBuilder::SwitchQuadTreeOnceBuilderProfile(const std::string& profileName) {
    for (const auto& each : m_QuadTreeOnceBuilderProfile) {
        if (!each || each->name() != profileName) continue;
        m_CurrentQuadTreeOnceBuilderProfile = each;
        return;
    }
}

// ---- around the player

void QuadTreeOnceBuilder::Update() {
    if (!m_SystemEnabled || !m_Quadtree) return;
    m_UpdateTickPass += Time::delta();
    if (m_UpdateTickPass < m_UpdateTick) return;
    m_UpdateTickPass = 0;
    Transform* target = nullptr;
    const IMainCameraController* camera = GameFrame::mainMapCameraRoot();
    if (!camera || !camera->GetFollowTarget(target)) return m_QueryTargetCenter.reset();
    const bool looksAtOnce = m_UpdateOnInitTarget && !m_QueryTargetCenter;
    if (looksAtOnce) m_UpdateTickPass = m_UpdateTick;  // and again in the next frame
    const Vec3 before = m_QueryTargetCenter.value_or(Vec3::zero), now = target->position();
    m_QueryTargetCenter = now;
    if (looksAtOnce || before.xz() != now.xz()) QueryTree(*target);
}

void QuadTreeOnceBuilder::QueryTree(const Transform& target) {
    const Vec2 ahead = target.forward().xz().normalized() * m_ForwardScale;
    m_QueryBounds.center = target.position() + Vec3{ahead.x, 0, ahead.y};
    const Vec3 corner = m_QueryBounds.min(), size = m_QueryBounds.size();
    std::vector<QuadTreeOnceNodeData*> found;
    m_Quadtree->Query({corner.x, corner.z, size.x, size.z}, found);
    for (QuadTreeOnceNodeData* item : found) OnCollide(*item);
    m_DelayGameObjectSetActive->Update();
}

void QuadTreeOnceBuilder::OnCollide(QuadTreeOnceNodeData& item) {
    item.IsDead = true;
    if (!item.target) return;
    const QuadTreeOnceBuilderProfile& look = *m_CurrentQuadTreeOnceBuilderProfile;
    Random& chance = Random::Shared();
    Transform& thing = *item.target;
    thing.sceneObject().SetLayer(item.layer);
    Tweens::Scale(thing, item.localScale, look.m_ScaleDuration)
        .SetEase(look.m_ScaleEase)
        .SetDelay(chance.Range(0.0f, look.m_ScaleDelayMax));
    thing.SetLocalPosition(item.localPosition + Vec3::up * look.m_LocalMoveYStart);
    const float delay = chance.Range(0.0f, look.m_LocalMoveYDelayMax);
    Tweens::MoveLocalAxis(thing, 1, item.localPosition.y, look.m_LocalMoveYDuration)
        .SetEase(look.m_LocalMoveYEase)
        .SetDelay(delay);
    PlayEffect(delay + look.m_LocalMoveYDuration * 0.5f, item.position);
}

void QuadTreeOnceBuilder::PlayEffect(float delay, const Vec3& position) {
    if (!m_DustEffectPrefab || m_DelayGameObjectSetActive->updatingCount() >= m_MaxUpdatingCount) return;
    RemoveDead(m_DustEffectInstancePool);
    Ref<SceneObject> dust;
    if (m_DustEffectInstancePool.empty()) {
        dust = &Instantiate(m_DustEffectPrefab->root(), {.parent = &transform()});
    } else {
        dust = m_DustEffectInstancePool.back();
        m_DustEffectInstancePool.pop_back();
    }
    m_DelayGameObjectSetActive->Spawn(delay, m_DustEffectDuration, position + m_DustEffectOffset, *dust);
}

}  // namespace client
