// Add-on components of effects, and material changes of models, each on a ball of its own: a row for movement, one for
// changes of appearance, and one for the appearances that buffs give.
#include "client/effects/EffectTypes.h"
#include "client/effects/addons/EM_Look.h"
#include "client/effects/addons/EM_Motion.h"
#include "client/effects/addons/EM_ParticleMoveToward.h"
#include "client/effects/addons/EM_Trails.h"
#include "client/effects/addons/EffectModifierFade.h"
#include "client/effects/addons/HeightDissolve.h"
#include "client/effects/material/MaterialConfig.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/effects/material/MaterialGroupSwitcher.h"
#include "client/effects/material/RendererProxy.h"
#include "engine/render/effects/TrailRenderer.h"
#include "sample/scenes/Kit.h"

namespace sample {
namespace {

using namespace client;

const Color clay{0.72f, 0.5f, 0.38f, 1}, sky{0.4f, 0.65f, 0.9f, 1};

// A row of balls with their names below. `Next` adds a ball.
struct Row {
    float height;
    int count = 0;

    MeshRenderer& Next(const char* name, const Strong<Material>& material, Mesh& mesh = Mesh::sphere()) {
        const Vec3 place{-4.2f + 1.4f * float(count++), height, 0};
        Sign(name, place - Vec3{0, 0.62f, 0}, 0.16f);
        return Put(mesh, material, place, Vec3::one * 0.7f);
    }
};
Strong<Material> Clay() {
    return Paint("Custom/Character/CH_Body", clay, &Checks());
}
// Applies a change and reverts it again, every second in turn.
void Alternate(SceneObject& object, std::function<void(bool on)> change) {
    EachFrame(object, [change = std::move(change), before = 0](float time) mutable {
        if (const int turn = int(time) + 1; std::exchange(before, turn) != turn) change(turn % 2);
    });
}

TrailRenderer& Trail(SceneObject& object) {
    return object.AddComponent<TrailRenderer>([](TrailRenderer& trail) {
        trail.SetSharedMaterial(Paint("Effect/Glow", sky).get());
        trail.time = 0.6f;
        trail.startWidth = 0.12f;
        trail.endWidth = 0;
    });
}
void Circle(Transform& transform) {
    EachFrame(transform.sceneObject(), [&transform, middle = transform.position()](float time) {
        transform.SetPosition(middle + Vec3{std::cos(time * 3), std::sin(time * 3), 0} * 0.35f);
    });
}

void AddMotions(Row row) {
    row.Next("turns", Clay(), Mesh::cube()).sceneObject().AddComponent<EM_RotateThis>().rotationSpeedY = 120;

    Transform& turning = row.Next("keeps level", Clay(), Mesh::cube()).transform();
    turning.sceneObject().AddComponent<EM_RotateThis>().rotationSpeedZ = 90;
    MeshRenderer& arrow =
        Put(Mesh::cube(), Paint("Color", sky), turning.position() + Vec3{0, 0, -0.6f}, {0.1f, 0.5f, 0.1f});
    arrow.transform().SetParent(&turning);
    arrow.sceneObject().AddComponent<EM_RotationLocker>();

    MeshRenderer& late = row.Next("a moment later", Clay(), Mesh::cube());
    EM_RotateThis& spin = late.sceneObject().AddComponent<EM_RotateThis>();
    spin.rotationSpeedX = 200;
    spin.SetEnabled(false);
    EM_DelayEnable& delay = late.sceneObject().AddComponent<EM_DelayEnable>([&](EM_DelayEnable& made) {
        made.m_DelayEnableWaitDuration = 0.5f;
        made.m_BehaviourArray = {&spin};
    });
    Alternate(SceneObject::Create("Delay"), [&delay](bool on) { delay.SetEnabled(on); });

    MeshRenderer& drawn = row.Next("a late trail", Paint("Color", sky));
    TrailRenderer& trail = Trail(drawn.sceneObject());
    trail.SetEnabled(false);
    drawn.sceneObject().AddComponent<EM_DelayEnableTrailRenderers>([&](EM_DelayEnableTrailRenderers& made) {
        made.m_DelayEnableWaitDuration = 0.4f;
        made.m_TrailRendererArray = {&trail};
    });
    Circle(drawn.transform());

    MeshRenderer& jumping = row.Next("jumps, no streak", Paint("Color", sky));
    Trail(jumping.sceneObject());
    jumping.sceneObject().AddComponent<EM_TrailRenderersPositionGuard>().m_SafeDistance = 0.4f;
    EachFrame(jumping.sceneObject(),
              [&place = jumping.transform(), middle = jumping.transform().position()](float time) {
                  place.SetPosition(middle + Vec3{std::fmod(time, 1.0f) - 0.5f, 0, 0});
              });

    MeshRenderer& goal = row.Next("draws particles", Paint("Color", sky));
    goal.transform().SetLocalScale(Vec3::one * 0.15f);
    SceneObject& source = SceneObject::Create("Source");
    source.transform().SetPosition(goal.transform().position() + Vec3{0, -0.45f, 0});
    source.AddComponent<ParticleSystem>([](ParticleSystem& made) {
        made.SetSharedMaterial(Paint("Effect/Glow", sky, &SoftDot()).get());
        made.rateOverTime = 14;
        made.startSpeed = 0.6f;
        made.startSize = 0.12f;
        made.startLifetime = 2;
    });
    source.AddComponent<EM_ParticleMoveToward>([&](EM_ParticleMoveToward& made) {
        made.m_MoveTargetTransform = &goal.transform();
        made.m_LifetimeModifier = EM_ParticleMoveToward::LifetimeModifier::Distance;
        made.m_Drift = 0.7f;
        made.m_IsScale = false;
    });
}

void AddChanges(Row row) {
    MeshRenderer& chosen = row.Next("picks materials", Clay());
    EM_MaterialSwitcher& picker =
        chosen.sceneObject().AddComponent<EM_MaterialSwitcher>([&](EM_MaterialSwitcher& made) {
            made.m_TargetRenderer = &chosen;
            made.m_MaterialGroup = {{{Clay()}}, {{Paint("Scene/Lit", sky)}}, {{Paint("Color", sky)}}};
        });
    EachFrame(chosen.sceneObject(), [&picker](float time) { picker.m_MaterialSelectValue = std::fmod(time, 3.0f); });

    const auto glowing = [&](const char* name) -> MeshRenderer& {
        return row.Next(name, Paint("Custom/Common/TransparentColor", sky));
    };
    EffectModifierFade& once = glowing("fades").sceneObject().AddComponent<EffectModifierFade>();
    Alternate(once.sceneObject(), [&once](bool on) { once.Play(on); });
    glowing("fades in rounds")
        .sceneObject()
        .AddComponent<EffectModifierFadeLoop>([](EffectModifierFadeLoop& made) {
            made.showTime = made.hideTime = made.appearTime = made.disappearTime = 0.5f;
        })
        .Play(1);

    MeshRenderer& skin = row.Next("another skin", Clay());
    MaterialSwitcher& skins = skin.sceneObject().AddComponent<MaterialSwitcher>([&](MaterialSwitcher& made) {
        made.mRenderer = &skin;
        made.mMaterialGroup = {{0, {Clay()}}, {1, {Paint("Scene/Lit", {0.95f, 0.8f, 0.3f, 1})}}};
    });
    Alternate(skin.sceneObject(), [&skins](bool on) { on ? skins.Change(1) : skins.Restore(); });

    MeshRenderer& dressed = row.Next("recoloured", Clay());
    dressed.sceneObject()
        .AddComponent<MaterialGroupSwitcher>([&](MaterialGroupSwitcher& made) {
            made.materialGroup = {{1, {Paint("Scene/Lit", {0.5f, 0.85f, 0.55f, 1})}, &dressed, ""}};
        })
        .Apply(1);

    MeshRenderer& covered = row.Next("through walls", Clay());
    Put(Mesh::cube(), Paint("Scene/Lit", {0.4f, 0.42f, 0.48f, 1}),
        covered.transform().position() + Vec3{0.25f, 0, -0.6f}, {0.5f, 0.8f, 0.05f});
    auto& drawing = covered.sceneObject().AddComponent<MaterialShaderPassProperty>([&](auto& made) {
        made.m_TargetRenderer = &covered;
        made.m_TargetZTest = 8;
    });
    Alternate(covered.sceneObject(), [&drawing](bool on) { drawing.SetEnabled(on); });
}

// ---- appearances of buffs, hits and fades, through the proxy that restores each model's own materials

using Change = std::function<void(RendererProxy& proxy, bool on)>;

void AddLook(Row& row, const char* name, const Change& change) {
    MeshRenderer& ball = row.Next(name, Clay());
    const auto proxy = std::make_shared<RendererProxy>(ball);
    Alternate(ball.sceneObject(), [proxy, change](bool on) { change(*proxy, on); });
}
Change Coat(const Color& color) {
    Strong<MaterialConfig> look = MakeAsset<MaterialConfig>();
    look->materialData.resize(1);
    look->materialData[0].material = Paint("Custom/Character/CH_Coated");
    look->materialData[0].material->SetColor("_CoatColor", color);
    look->materialData[0].texturesFromMainMaterial = {"_MainTex"};
    return [look](RendererProxy& proxy, bool on) {
        if (!on) return proxy.EndMaterialConfig();
        proxy.BeginMaterialConfig(*look);
        proxy.SetFloat(PropertyId("_CoatWeight"), 1);
    };
}
Change OtherShader(const char* shader, const char* value, float share) {
    return [=](RendererProxy& proxy, bool on) {
        if (!on) return proxy.EndModifyShader();
        proxy.BeginModifyShader(Shader::Find(shader), true);
        proxy.SetMaterial([](Material& material) { material.SetTexture("_NoiseTex", &Noise()); });
        proxy.SetFloat(PropertyId(value), share);
    };
}
Change Keyword(const char* keyword, const char* value, float share) {
    return [=](RendererProxy& proxy, bool on) {
        on ? proxy.BeginModify(keyword) : proxy.EndModify(keyword);
        proxy.SetFloat(PropertyId(value), on ? share : 0);
    };
}

void AddLooks(Row row) {
    AddLook(row, "frozen", Coat({0.45f, 0.75f, 1, 1}));
    AddLook(row, "on fire", Coat({0.9f, 0.25f, 0.05f, 1}));
    AddLook(row, "hit", Keyword("_FLASH_MODE_ON", "_Flash", 0.8f));
    AddLook(row, "hit, at its rim", OtherShader("Custom/Character/CH_MonsterRim", "_Flash", 1));
    AddLook(row, "fading", OtherShader("Custom/Character/CH_Fade", "_Alpha", 0.35f));
    AddLook(row, "dissolving", OtherShader("Custom/Character/CH_Dissolve", "_DissolvePercent", 0.5f));
    // The appearance "gilded" copies this material, which it finds by its name in the material library.
    const Strong<Material> gold = Paint("Scene/Lit", {1, 0.8f, 0.25f, 1});
    gold->SetName("gilded");
    SceneObject::Create("Library").AddComponent<MaterialConfigLoader>(
        [&](MaterialConfigLoader& library) { library.materials = {gold}; });
    AddLook(row, "gilded", [](RendererProxy& proxy, bool on) {
        if (on) proxy.BeginModify();
        if (on) MaterialConfigLoader::CopyFromMaterial("gilded", *proxy.material());
        if (!on) proxy.SetDefaultMaterials(Materials(proxy.defaultMaterials()));
    });
}

void Build() {
    RegisterEffectTypes();
    Eye({0, 2.5f, -9.6f}, {0, 2.1f, 0}, 38);
    Sun({40, -25, 0});
    AddMotions({3.9f});
    AddChanges({2.3f});
    AddLooks({0.7f});
}

}  // namespace

void AddEffectPartsScene() {
    SampleScenes::Add("effect_parts",
                      "Parts of effects that move, fade and switch materials; frozen, burning, hit and fading models",
                      Build);
}

}  // namespace sample
