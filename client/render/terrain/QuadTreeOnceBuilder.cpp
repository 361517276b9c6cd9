#include "client/render/terrain/QuadTreeOnceBuilder.h"

#include "engine/core/Log.h"
#include "engine/core/Naming.h"
#include "engine/tween/Tween.h"

namespace client {
// Creates the items that the file describes and hides their renderers.
class QuadTreeOnceBuilder::Reader : public Hearthkit::Quadtree::IQuadTreeLoadFromFileBuilder<QuadTreeOnceNodeData> {
public:
    explicit Reader(QuadTreeOnceBuilder& owner)
        : owner_(owner), layer_(std::max(0, Layers::Number(owner.m_InvisibleLayerName))) {}
    std::unique_ptr<Hearthkit::Quadtree::QuadTreeNode<QuadTreeOnceNodeData>> CreateQuadTreeNode() override {
        return std::make_unique<QuadTreeNodeOnce<QuadTreeOnceNodeData>>();
    }
    QuadTreeOnceNodeData* CreateHasRect(int id, float x, float y, float size) override {
        if (id < 0 || id >= int(owner_.m_TargetRenderers.size()))
            throw FormatError(fmt::format("the file refers to renderer {}, which doesn't exist", id));
        auto& item = *owner_.m_QuadTreeOnceNodeData.emplace_back(std::make_unique<QuadTreeOnceNodeData>());
        item.place = {x, y, size, size};
        item.number = id;
        Renderer* renderer = owner_.m_TargetRenderers[size_t(id)].get();
        // A renderer below two roots is listed twice. Only the first item hides it: a second one would store the hidden
        // renderer's scale of 0 as the original.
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

// Reads the positions of the scenery and hides it. If the file is damaged, all scenery is shown right away.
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
    item.target->SetLocalScale(Vec3::zero);
    ClaimLayer(item.unseen, item.target->sceneObject(), invisibleLayer);
}

void QuadTreeOnceBuilder::ShowAll() {
    for (const auto& item : m_QuadTreeOnceNodeData) {
        if (!item->target) continue;
        Tweens::KillAll({.target = item->target.get()});
        item->target->SetLocal(item->localPosition, item->target->localRotation(), item->localScale);
        item->unseen.End();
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

}  // namespace client
