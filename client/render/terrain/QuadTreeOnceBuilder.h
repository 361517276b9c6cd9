// Scenery that appears around the local player. It is hidden at first; when the player comes near, it grows and rises
// into place, once, with a dust effect. The packer fills in the renderers and their positions.
//
//     auto* scenery = MapHelper::GetQuadTreeOnceBuilderBehaviour("Hill");         // also available to the Lua scripts
//     scenery->SwitchQuadTreeOnceBuilderProfile("slow");
//     scenery->Restart();                                                         // hides all scenery again
#pragma once

#include "client/common/components/SwitchComponents.h"
#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/terrain/QuadTreeOnce.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Ease.h"

namespace client {

// Settings of the animation with which scenery appears: it grows and rises into place. In seconds and metres.
class QuadTreeOnceBuilderProfile : public Asset {
public:
    float m_ScaleDuration = 0.5f, m_ScaleDelayMax = 0.1f;
    Ease m_ScaleEase = Ease::OutQuad;
    float m_LocalMoveYStart = -5, m_LocalMoveYDuration = 0.5f, m_LocalMoveYDelayMax = 0.5f;
    Ease m_LocalMoveYEase = Ease::OutBack;
    BOOST_DESCRIBE_CLASS(QuadTreeOnceBuilderProfile, (Asset),
                         (m_ScaleDuration, m_ScaleDelayMax, m_ScaleEase, m_LocalMoveYStart, m_LocalMoveYDuration,
                          m_LocalMoveYDelayMax, m_LocalMoveYEase),
                         (), ())
};

class QuadTreeOnceBuilder : public Component, public IT4MSceneComponent {
public:
    bool m_SystemEnabled = true;
    std::string m_InvisibleLayerName = "SCENE_INVISIBLE";
    Vec2 m_TreeSize{500, 500};
    std::vector<Ref<Renderer>> m_TargetRenderers;  // indexed by the ids in m_QuadTreeData
    Strong<TextAsset> m_QuadTreeData;
    std::vector<Ref<SceneObject>> m_TargetRoots;  // only used by the packer
    Strong<QuadTreeOnceBuilderProfile> m_CurrentQuadTreeOnceBuilderProfile;
    std::vector<Strong<QuadTreeOnceBuilderProfile>> m_QuadTreeOnceBuilderProfile;
    // The area in which scenery appears; moves with the player.
    Bounds m_QueryBounds = Bounds::FromSize(Vec3::one * -1000, Vec3::one * 20);
    float m_ForwardScale = 1;  // how far ahead of the player the centre of the area is, in metres
    Strong<Template> m_DustEffectPrefab;
    float m_DustEffectDuration = 1;
    int m_MaxUpdatingCount = 32;
    Vec3 m_DustEffectOffset;
    float m_UpdateTick = 0.05f;
    bool m_UpdateOnInitTarget = false;
    bool m_DrawGizmos = false;  // only used by the tools that prepare a map

    void SetQueryBoundsSize(float x, float y, float forwardScale);
    void SetQueryUpdateTick(float seconds) { m_UpdateTick = seconds; }
    void Restart();
    // selects the profile with this name; ignores unknown names
    void SwitchQuadTreeOnceBuilderProfile(const std::string& profileName);

    int loadOrder() const override { return 0; }
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(QuadTreeOnceBuilder, (Component),
                         (m_SystemEnabled, m_InvisibleLayerName, m_TreeSize, m_TargetRenderers, m_QuadTreeData,
                          m_TargetRoots, m_CurrentQuadTreeOnceBuilderProfile, m_QuadTreeOnceBuilderProfile,
                          m_QueryBounds, m_ForwardScale, m_DustEffectPrefab, m_DustEffectDuration, m_MaxUpdatingCount,
                          m_DustEffectOffset, m_UpdateTick, m_UpdateOnInitTarget, m_DrawGizmos, SetQueryBoundsSize,
                          SetQueryUpdateTick, Restart, SwitchQuadTreeOnceBuilderProfile),
                         (), ())

private:
    struct QuadTreeOnceNodeData : IHasRectOnce {
        Rect place;
        int number = 0;
        Ref<Transform> target;
        Vec3 localPosition, localScale, position;
        Claim<int> unseen;  // while hidden, claims the invisible layer for the target
        Rect Rectangle() const override { return place; }
        int id() const override { return number; }
    };
    class Reader;

    void ReadFile();
    void Hide(QuadTreeOnceNodeData& item, int invisibleLayer);
    void ShowAll();
    void QueryTree(const Transform& target);
    void OnCollide(QuadTreeOnceNodeData& item);
    void PlayEffect(float delay, const Vec3& position);

    std::unique_ptr<QuadTreeOnce<QuadTreeOnceNodeData>> m_Quadtree;
    std::vector<std::unique_ptr<QuadTreeOnceNodeData>> m_QuadTreeOnceNodeData;
    std::unique_ptr<DelayGameObjectSetActiveModule> m_DelayGameObjectSetActive;
    std::vector<Ref<SceneObject>> m_DustEffectInstancePool;
    float m_UpdateTickPass = 0;
    std::optional<Vec3> m_QueryTargetCenter;
};

class QuadTreeOnceBuilderBehaviour : public QuadTreeOnceBuilder {
    BOOST_DESCRIBE_CLASS(QuadTreeOnceBuilderBehaviour, (QuadTreeOnceBuilder), (), (), ())
};

}  // namespace client
