// Covers every operation that scripts have on a widget and its children: each line of the table states what a call
// changes. The test fails for operations without a line, so add one for each new operation.
#include "client/assets/loaders/AssetLoader.h"
#include "client/common/CommonTypes.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/effects/EffectTypes.h"
#include "client/effects/material/MaterialConfigLoader.h"
#include "client/figures/windows/RawImageRenderCreature.h"
#include "client/figures/windows/WindowTypes.h"
#include "client/frame/FrameTypes.h"
#include "client/gui/GUITypes.h"
#include "client/gui/controls/OrbFill.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/lists/CSGUISimpleList.h"
#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/windows/UIManager.h"
#include "client/hud/HUDTypes.h"
#include "client/hud/boss/CSGUIBossHPBar.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/script/EngineClasses.h"
#include "client/script/LuaFunctionTable.h"
#include "client/script/ScriptTypes.h"
#include "client/ui/UITypes.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "client/ui/text/StyledTexts.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "client/ui/touch/ScratchCard.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

constexpr const char* windowTemplate = R"({"components": {"Lua.CSGUIWindowLua": {
    "ChildTransformArray": ["Plain", "Icon", "Label", "Rich", "Ok", "Tick", "Bar", "Typed", "Kit", "Sub", "Path", "Film", "Photo", "Link",
        "Rows", "Card", "Boss", "Orb", "Grey", "Gold", "View", "Count", "Glowing", "Both"],
    "TransformPrefabArray": ["Plain", "Sub"], "childRedDotArray": ["Dot"],
    "uiTransitionBriskListManagerDict": [{"Name": "in", "UITransitionMrg": "Path"}]}}, "children": [
    {"name": "Plain", "components": {"RectTransform": {}, "Canvas": {}, "CanvasGroup": {}, "LayoutElement": {},
        "HorizontalLayoutGroup": {}, "Animator": {}, "Accelerator": {},
        "TweenAnimation": {"id": "open", "animationType": "LocalMove", "endValue": [0, 0, 50], "autoPlay": false}}},
    {"name": "Icon", "components": {"RectTransform": {}, "ImageEx": {}}},
    {"name": "Label", "components": {"RectTransform": {}, "Text": {}, "RollNumText": {}}},
    {"name": "Rich", "components": {"RectTransform": {}, "TextMeshGraphic": {}}},
    {"name": "Ok", "components": {"RectTransform": {}, "ImageEx": {}, "Button": {}}},
    {"name": "Tick", "components": {"RectTransform": {}, "Toggle": {}}},
    {"name": "Bar", "components": {"RectTransform": {}, "Slider": {}, "CSGUI.CSGUIProgressbar": {}}},
    {"name": "Typed", "components": {"RectTransform": {}, "InputField": {}}},
    {"name": "Kit", "components": {"RectTransform": {}, "Image": {}, "CSGUI.CSGUIImage": {}}},
    {"name": "Sub", "components": {"RectTransform": {}, "Lua.CSGUIWindowLua": {}, "TouchEvent": {}}},
    {"name": "Path", "active": false, "components": {"RectTransform": {}, "CSGUI.CSGUIEllipseList": {},
        "UITransitionBriskBehaviour": {}, "UITransitionBriskListManager": {"transitionList": ["."]},
        "AnimationBindSlotAuto": {"slots": [{"Value": "."}]},
        "CSGUI.CSGUIPointLineMap": {"Context": ".", "Point": "P", "Line": "L", "winlua": ".."}},
        "children": [{"name": "P", "components": {"Image": {}}}, {"name": "L", "components": {"Image": {}}}]},
    {"name": "Film", "components": {"RectTransform": {}, "Image": {}, "CSGUI.SpriteAnimationPlayer": {},
        "CSGUI.CSGUIDragListeners": {}, "CSGUI.CSGUISimpleList": {"ItemPrefab": "Item", "Context": "."}},
        "children": [{"name": "Item", "components": {"Lua.CSGUIItemIcon": {}}}]},
    {"name": "Photo", "components": {"RectTransform": {}, "RawImage": {}, "CSGUI.CSGUIRawImageLoader": {}}},
    {"name": "Link", "components": {"RectTransform": {}, "LinkImageText": {}}},
    {"name": "Rows", "active": false, "components": {"RectTransform": {}, "Lua.EnhancedScrollerLua": {}}},
    {"name": "Card", "components": {"RectTransform": {}, "ScratchCard": {}}},
    {"name": "Boss", "components": {"RectTransform": {},
        "CSGUI.CSGUIBossHPBar": {"m_Top": "Top", "m_Slow": "Slow", "m_Bottom": "Bottom"}},
        "children": [{"name": "Top", "components": {"Slider": {}}}, {"name": "Slow", "components": {"Slider": {}}},
            {"name": "Bottom", "components": {"Slider": {}}}]},
    {"name": "Orb", "components": {"RectTransform": {}, "Image": {"type": 3, "fillMethod": 1},
        "OrbFill": {"surface": "Light"}}, "children": [{"name": "Light", "components": {"RectTransform": {}}}]},
    {"name": "Grey", "components": {"RectTransform": {}, "TextEx": {}}},
    {"name": "Gold", "components": {"RectTransform": {}, "TextMeshGraphic": {}, "TextMeshProGradient": {},
        "TextMeshProGradientAdvance": {}}},
    {"name": "View", "components": {"RectTransform": {}, "RawImageRenderCreature": {}}},
    {"name": "Count", "components": {"RectTransform": {}, "Slider": {}, "SliderWithText": {"_slider": "."}}},
    {"name": "Glowing", "components": {"RectTransform": {}, "ImageEx": {},
        "ImageMaterialSetter": {"m_Image": ".", "m_PropertyKey": "_Glow"}}},
    {"name": "Both", "components": {"RectTransform": {}, "Text": {}},
        "children": [{"name": "Below", "components": {"TextMeshGraphic": {}}}]},
    {"name": "Clicker", "components": {"RectTransform": {}, "CSGUI.CSGUIClicker": {}}},
    {"name": "Dot", "components": {"RectTransform": {}, "CSGUI.CSGUIRedDot": {"redDotType": "Number", "numLabel": "."},
        "Text": {}}}]})";

struct ChildOperationsTest : testing::Test {
    BundleWorld world;
    ScriptState scripts;
    Ref<CSGUIWindowLua> widget;

    ChildOperationsTest() {
        Tweens::Install(world);
        Animator::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterWindowTypes();
        RegisterFrameTypes();
        RegisterCommonTypes();
        RegisterScriptTypes();
        RegisterHUDTypes();
        RegisterEffectTypes();
        world.Add("ui/w.ab", {{"W", "template", windowTemplate}});
        world.Add("ui/icons.ab",
                  {{"sword", "sprite", "{}"}, {"Door", "template", R"({"components": {"RectTransform": {}}})"}});
        world.Add(
            "ui/shields.ab",
            {{"shield", "sprite", "{}"},
             {"Card", "template", R"({"components": {"CSGUI.CSGUIWidgetBase": {}, "Image": {"sprite": "shield"}}})"}});
        world.Add("ui/hats.ab", {{"hat", "sprite", "{}"}});
        world.StartBundles();
        AssetKinds::Add<Sprite>("sprite", [](AssetFile&) { return Sprite::Make(&Texture::white()); });
        AssetLoader::lookupSprite = [](const std::string&) { return "ui/icons.ab"; };
        BindEngineClasses();
        for (ScriptOffer bind : ScriptOffers()) bind();
        SceneObject::Create("GUI_ROOT").AddComponent<CSGUIManager>([&](CSGUIManager& made) {
            made.defaultCanvas = &SceneObject::Create("layer").AddComponent<Canvas>();
        });
        UIManager::ShowWindow("w", "ui/w.ab", "", -1, true,
                              [&](const std::string&, CSGUIWindowLua* made) { widget = made; });
        EXPECT_TRUE(world.RunUntil([&] { return bool(widget); }));
        Fill();
    }
    ~ChildOperationsTest() {
        AssetLoader::lookupSprite = nullptr;
        Tweens::Clear();
    }

    void Fill() {
        const auto set = MakeAsset<CSGUISpriteMaterial>();
        set->SetName("Frames");
        set->stringID = "abc";
        for (const char* name : {"gold", "iron"}) {
            const auto material = MakeAsset<Material>(nullptr);
            material->SetName(name);
            set->m_Materials.push_back({name, nullptr, material});
        }
        const Strong<Sprite> gem = Sprite::Make(&Texture::white());
        gem->SetName("gem");
        set->m_Materials.push_back({"gem", gem, nullptr});
        widget->m_SpriteMaterial = set;
        widget->m_CSGUISpriteMaterialGroup = MakeAsset<CSGUISpriteMaterialGroup>();
        widget->m_CSGUISpriteMaterialGroup->m_Materials = {set};
        widget->m_AddressableAssetBundlePackage = MakeAsset<AddressableAssetBundlePackage>();
        widget->m_AddressableAssetBundlePackage->assetbundleName = "ui/icons.ab";
        const auto ice = MakeAsset<Material>(nullptr);
        ice->SetName("ice");
        SceneObject::Create("library").AddComponent<MaterialConfigLoader>(
            [&](MaterialConfigLoader& made) { made.materials = {ice}; });
        widget->GetChildTransform(22)->GetComponent<UIImage>()->SetMaterial(ice.get());
        GameConfigAsset::globalConfig().GlobalGradient["dawn"].colorKeys = {{Color::red, 0}, {Color::blue, 1}};
        const auto chosen = MakeAsset<UIGraphicStyleState>();
        chosen->m_StateName = "chosen";
        chosen->color = {0.3f, 0.3f, 0.3f, 1};
        UIGraphicStyleStateGroup::defaults = {MakeAsset<UIGraphicStyleStateGroup>()};
        UIGraphicStyleStateGroup::defaults[0]->states = {chosen};
        const auto controller = MakeAsset<AnimatorController>();
        controller->ChangeParameters() = {{"nStateID", ParameterType::Int}};
        widget->GetChildTransform(0)->GetComponent<Animator>()->SetController(controller);
        scripts.Run(
            "log = '' function Note(...) for i = 1, select('#', ...) do log = log .. tostring((select(i, ...))) .. ' ' "
            "end end widget_table = {}");
        scripts.Run("function N(o) return o.sceneObject and o:sceneObject():name() or o:name() end");
        scripts.Run("function widget_table:MapPointCall(element, number, reached) Note(number, tostring(reached)) end");
        scripts.Run("function widget_table:OnSimpleRefresh(item, place) Note('refreshed', place) end");
        scripts.Run("function widget_table:Clicked() Note('clicked') end");
        scripts.Set("w", widget.get());
        scripts.Run("v = Vector3.New(0, 0, 0)");
        widget->SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("widget_table")));
    }

    // Returns everything about a child that a player or a script could notice.
    std::string Look(int index) {
        Transform* child = widget->GetChildTransform(index);
        if (!child) return "none";
        const RectTransform& rect = RectTransform::Of(child->sceneObject());
        const Vec3 at = child->localPosition(), scale = child->localScale(), turned = child->localEulerAngles();
        std::string look = fmt::format(
            "{} in {} at {:.0f} {:.0f} {:.0f} anchored {:.0f} {:.0f} size {:.0f} {:.0f} pivot {} scale {:.1f} {:.1f} "
            "{:.1f} turned {:.0f} place {} active {} ",
            child->name(), child->parent() ? child->parent()->name() : "nowhere", at.x, at.y, at.z,
            rect.anchoredPosition().x, rect.anchoredPosition().y, rect.sizeDelta().x, rect.sizeDelta().y,
            rect.pivot().x, scale.x, scale.y, scale.z, turned.z, child->siblingIndex(),
            child->sceneObject().activeSelf());
        AddParts(look, *child);
        return look + "log " + scripts.Table("_G").Get<std::string>("log");
    }
    static void AddParts(std::string& look, Transform& child) {
        auto add = [&]<class... A>(fmt::format_string<A...> form, A&&... values) {
            look += fmt::format(form, std::forward<A>(values)...) + " ";
        };
        if (auto* film = child.GetComponent<SpriteAnimationPlayer>())
            add("film native {} follows {}", film->IsSetNative, film->syncParentLocalScale);
        if (auto* photo = child.GetComponent<CSGUIRawImageLoader>())
            add("photo native {}", photo->loadFinishIsNativeSize);
        if (auto* list = child.GetComponent<CSGUISimpleList>())
            add("rows {}", std::count_if(list->items().begin(), list->items().end(),
                                         [](const auto& item) { return item && item->activeSelf(); }));
        if (auto* image = child.GetComponent<UIImage>()) add("shown {}", image->enabled());
        if (auto* graphic = child.GetComponent<Graphic>()) {
            const Color color = graphic->color();
            add("colour {:.1f} {:.1f} {:.1f} {:.1f}", color.r, color.g, color.b, color.a);
            add("wears {}", graphic->material() ? graphic->material()->name() : "nothing");
        }
        if (auto* image = child.GetComponent<UIImage>())
            add("sprite {} fill {}", bool(image->activeSprite()), image->fillAmount());
        if (auto* image = child.GetComponent<ImageEx>()) {
            add("hot {}", image->drawnMaterial().IsKeywordEnabled("_HOT"));
            if (image->material()) add("glow {}", image->material()->GetFloat("_Glow"));
            add("gray {}", image->isGray());
        }
        if (auto* text = dynamic_cast<AnyText*>(child.GetComponent<Graphic>())) add("text '{}'", text->text());
        if (auto* text = child.GetComponent<TextMeshGraphic>()) {
            add("letters of {}", text->drawnMaterial().name());
            add("outline {:.1f}", text->drawnMaterial().GetColor("_OutlineColor").g);
        }
        if (Transform* below = child.Find("Below")) add("below '{}'", below->GetComponent<TextMeshGraphic>()->text());
        if (auto* self = child.GetComponent<CSGUIWidgetBase>(); self && !self->childRedDotArray.empty())
            add("news '{}'", self->childRedDotArray[0]->numLabel->text());
        if (auto* canvas = child.GetComponent<Canvas>())
            add("order {} on {}", canvas->sortingOrder(), canvas->sortingLayerName());
        if (auto* group = child.GetComponent<CanvasGroup>()) add("alpha {:.1f}", group->alpha());
        if (auto* element = child.GetComponent<LayoutElement>())
            add("wants {} {}", element->preferredWidth, element->preferredHeight);
        if (auto* row = child.GetComponent<LineLayoutGroup>()) add("spacing {}", row->spacing);
        if (auto* button = child.GetComponent<Button>()) add("button {}", button->enabled());
        if (auto* toggle = child.GetComponent<Toggle>()) add("ticked {}", toggle->isOn());
        if (auto* slider = child.GetComponent<Slider>()) add("slider {} of {}", slider->value(), slider->maxValue());
        if (auto* bar = child.GetComponent<CSGUIProgressbar>()) add("bar {}", bar->Value());
        if (auto* boss = child.GetComponent<CSGUIBossHPBar>())
            add("slices {} top {:.2f}", boss->HpCount(), boss->m_Top->value());
        if (auto* orb = child.GetComponent<OrbFill>()) add("surface {:.0f}", orb->surface->sizeDelta().x);
        if (auto* card = child.GetComponent<ScratchCard>()) {
            // If a script listens to the card's progress, this calls the listener, which writes to `log`.
            card->UpdateProgress();
            add("card {}", card->enabled());
        }
        if (auto* gradient = child.GetComponent<TextMeshProGradient>())
            add("gradient {} of {}", gradient->isRegistered(), gradient->horizontalGradient.colorKeys.size());
        if (auto* gradient = child.GetComponent<TextMeshProGradientAdvance>())
            add("advanced {}", gradient->isRegistered());
        if (auto* view = child.GetComponent<RawImageRenderCreature>())
            add("layer {} root {} blooms {}", view->CameraLayer, view->halfBodyRootOffset.x, view->m_BloomEffectEnable);
        if (auto* text = child.GetComponent<TextEx>()) add("text gray {}", text->_gray);
        if (auto* field = child.GetComponent<InputField>()) add("typed '{}'", field->text());
        if (auto* animator = child.GetComponent<Animator>()) add("state {}", animator->GetInteger("nStateID"));
        if (auto* accelerator = child.GetComponent<Accelerator>()) add("runs {}", accelerator->isOn);
    }
};

struct Case {
    const char* call;  // the script call; `w` is the widget
    int child;
    const char* seen;  // a text that Look(child) must contain after the call, but not before
};

// The indexes of the template's children: 0 Plain, 1 Icon, 2 Label, 3 Rich, 4 Ok, 5 Tick, 6 Bar, 7 Typed, 8 Kit, 9 Sub,
// 10 Path, 11 Film, 12 Photo, 13 Link, 14 Rows, 15 Card, 16 Boss, 17 Orb, 18 Grey, 19 Gold, 20 View, 21 Count, 22
// Glowing, 23 Both.
constexpr Case cases[] = {
    // ---- position and size
    {"w:SetChildLocalPos(0, 3, 4)", 0, "at 3 4 0"},
    {"w:SetChildLocalPosX(0, 7)", 0, "at 7 4 0"},
    {"w:SetChildLocalPosY(0, 9)", 0, "at 7 9 0"},
    {"Note(w:GetChildLocalPos(0).y)", 0, "log 9"},
    {"w:SetChildAnchoredPos(1, 3, 4)", 1, "anchored 3 4"},
    {"w:SetChildAnchoredPosX(1, 7)", 1, "anchored 7 4"},
    {"w:SetChildAnchoredPosY(1, 9)", 1, "anchored 7 9"},
    {"Note(w:GetChildAnchoredPos(1).x)", 1, "9 7"},
    {"w:SetChildScale(0, 2)", 0, "scale 2.0 2.0 2.0"},
    {"w:SetChildScale(0, Vector3.New(1, 2, 3))", 0, "scale 1.0 2.0 3.0"},
    {"w:SetChildSizeDelta(0, 30, 40)", 0, "size 30 40"},
    {"w:SetChildAnchors(1, 1, 1, 0.25, 0)", 1, "anchored 0 0 size 100 100 pivot 0.25"},
    {"w:SetChildSiblingIndex(0, 2)", 0, "place 2"},
    {"w:SetChildSiblingIndexArray({1, 4, 0, 0, 7})", 1, "place 4"},
    {"w:SwitchChildParent(8, 0, false)", 8, "in Plain"},
    {"w:SwitchChildParent(8, w:GetChildTransform(-1), false)", 8, "in w "},
    {"w:SetChildNameByIndex(8, 'Picture')", 8, "Picture"},
    {"w:SetChildNameByIndex(-2, 'Bag')", -1, "Bag in layer"},
    {"w:SetChildCanvasLayerOrder(0, 12)", 0, "order 12"},
    {"w:SetChildCanvasSortingLayerByName(0, 'HUD3D')", 0, "on HUD3D"},
    {"w:SetChildLayoutElementWidth(0, 70)", 0, "wants 70 -1"},
    {"w:SetChildLayoutElementHeight(0, 20)", 0, "wants 70 20"},
    {"w:SetChildLayoutGroupSpacing(0, 6)", 0, "spacing 6"},
    {"w:SetWorldPos(0, 0, 5)", -1, "-360 5"},
    {"Note(w:GetWorldPos().z, w:GetWorldPosCC().z, w:GetWorldPosLB().z)", 0, "5 0 5"},
    // ---- images
    {"w:SetChildActive(0, false)", 0, "active false"},
    {"w:SetChildImageActive(1, false)", 1, "active false"},
    {"w:SetChildImageActive(1, true)", 1, "active true"},
    {"w:SetChildIcon(1, 'sword', false, false)", 1, "sprite true"},
    {"w:SetSpriteAtlas(w:GetChildGameObject(4), 'sword', false, false)", 4, "sprite true"},
    {"w:SetChildIconAlpha(1, 0.5)", 1, "colour 1.0 1.0 1.0 0.5"},
    {"w:SetChildIconFillAmount(1, 0.25)", 1, "fill 0.25"},
    {"w:SetChildIconColor(1, Color.New(1, 0, 0, 1))", 1, "colour 1.0 0.0 0.0 1.0"},
    {"w:SetChildColor(1, Color.New(0, 1, 0, 1))", 1, "colour 0.0 1.0 0.0 1.0"},
    {"w:SetChildCSImageIcon(8, 'sword', false)", 8, "sprite true"},
    {"w:SetChildCSImageSprite(8, '', '')", 8, "sprite false"},
    {"w:SetChildCSImageIcon(8, 'sword', false)", 8, "sprite true"},
    {"Note('while it is off', pcall(w.SetChildIconFillAmount, w, 10, 0.25))", 10, "while it is off true"},
    {"w:SetChildSpriteMaterial(1, 0, 1, false)", 1, "wears iron"},
    {"w:SetChildSpriteMaterialByName(1, 'gold', false)", 1, "wears gold"},
    {"w:SetChildSpriteMaterialByName(1, 1099313834, 'iron', false)", 1, "wears iron"},
    {"w:SetChildSpriteMaterialGroup(1, 'Frames', 0, false)", 1, "wears gold"},
    {"w:SetChildSpriteMaterialGroup(1, 'Frames', 'iron', false)", 1, "wears iron"},
    {"w:SetSpriteMaterialGroup('Frames', 0, w:GetCommonComponent(1, 'ImageEx'))", 1, "wears gold"},
    {"w:SetChildTextMaterialGroup(3, 'Frames', 'iron')", 3, "letters of iron"},
    {"w:SetChildGraphicStyleState(4, 'chosen', '', false, false)", 4, "colour 0.3 0.3 0.3 1.0"},
    {"w:SetChildMaterialArg(1, '_Glow', 3)", 1, "glow 3"},
    {"w:SetChildImageExGray(1, true)", 1, "gray true"},
    {"w:SetChildSpriteByPrefabIndex(1, -1, false)", 1, "sprite false"},
    {"w:SetChildRedDotNum(0, 3)", -1, "news '3'"},
    {"w:SetChildGraphicMaterial(1, 'ice')", 1, "wears ice"},
    {"w:SetChildGraphicMaterial(1, nil)", 1, "wears nothing"},
    {"w:SetChildGraphicSharedMaterial(1, 'ice')", 1, "wears ice"},
    {"w:SetChildGraphicKeyword(1, '_HOT', true)", 1, "hot true"},
    {"w:SetChildImageMaterialSetter(22, '_Glow', 0.5, false)", 22, "glow 0.5"},
    {"w:SetChildRawImageExModel(20, -1, 0, 0, 1, 0, 0, 7)", 20, "layer 7"},
    {"w:SetChildRawImageExModel(20, -1, 1, 0, 0) w:SetChildRawImageExModel(20, -1, 0, 0, 1, v, v, 0, 8, Vector3.New(5, "
     "0, 0))",
     20, "layer 8 root 5"},
    {"w:SetChildRawImageExModelInfo(20, -1, 1, 0, 0, 0, 0) w:SetChildRawImageExModelInfo(20, -1, 1, 0, 0, 0, 0, "
     "Vector3.New(6, 0, 0))",
     20, "root 6"},
    {"w:SetChildRawImageExModelInfo(20, -1, 0, 0, 1, 0, 0, 0, 0, Vector3.New(7, 0, 0))", 20, "root 7"},
    {"w:SetChildRawImageExInfo(20, 5, 1, 0, 0, 0) w:SetChildRawImageExHandle(20, 5, 1, v, v, 0, 9, v) "
     "Note('unknown creature')",
     20, "unknown creature"},
    {"w:SetChildRawImageExBloomParams(20, 0.5, 0, 1, 0) w:SetChildRawImageExBloomEnable(20, false)", 20,
     "blooms false"},
    {"w:SetChildRawImageUseSkill(20, 1) w:SelfDestoryAsset(20) w:SelfDestoryAsset(0) Note('released')", 20, "released"},
    // ---- texts
    {"w:SetChildText(2, 'Hello')", 2, "text 'Hello'"},
    {"w:SetChildProText(3, 'Moon')", 3, "text 'Moon'"},
    {"w:SetChildProText(23, 'Star')", 23, "below 'Star'"},
    {"Note(w:GetChildTextText(3))", 3, "Moon "},
    {"w:SetChildTextColor(2, Color.New(0, 0, 1, 1))", 2, "colour 0.0 0.0 1.0 1.0"},
    {"w:SetChildTextAlpha(2, 0.5)", 2, "colour 0.0 0.0 1.0 0.5"},
    {"w:SetChildTMPOutlineColor(3, '#00ff00')", 3, "outline 1.0"},
    {"w:SetChildTMPUnderlayColor(3, '#0000ff')", 3, "colour 0.0 0.0 1.0 1.0"},
    {"Note(pcall(w.SetChildTMPGradient, w, 2, '#ff0000', '#ff0000', '#0000ff', '#0000ff'))", 3,
     "has no engine.TextMeshGraphic"},
    {"w:SetChildTMPGradient(19, 1, 'dawn')", 19, "gradient true of 2"},
    {"w:SetChildTMPGradient(19, 0, '')", 19, "gradient false"},
    {"w:SetChildTMPGradientAdvance(19, 1, '')", 19, "advanced true"},
    {"w:SetChildTextGray(18, true)", 18, "text gray true"},
    {"w:SetChildRollNumText(2, 12)", 2, "text '12'"},
    {"w:SetChildInputFieldValue(7, 'ab')", 7, "typed 'ab'"},
    {"Note(w:GetChildInputFieldValue(7))", 7, "ab "},
    {"w:SetChildTMPInputFieldValue(7, 'cd')", 7, "typed 'cd'"},
    {"Note(w:GetChildTMPInputFieldValue(7))", 7, "cd "},
    // ---- controls
    {"w:SetChildButtonClick(4, function() Note('bought') end, true) w:InvokeChildButtonOnClick(4)", 4, "bought"},
    {"w:SetChildClick(4, 'Clicked', true) w:InvokeChildButtonOnClick(4)", 4, "clicked"},
    {"w:SetChildInteractable(4, false)", 4, "gray true button false"},
    {"w:SetChildButtonEnable(4, true, false)", 4, "gray false button true"},
    {"w:SetChildTouchEvent(9, function(o) Note(N(o), 'clicked') end) "
     "w:GetCommonComponent(9, 'TouchEvent'):ClickInvoke()",
     9, "Sub clicked"},
    {"w:SetActive(false) w:SetTouchEvent(function(event, count) Note('touch', event, count) end, 4) w:SetActive(true) "
     "w:GetCommonComponent(9, 'TouchEvent'):ClickInvoke()",
     9, "touch 4 1"},
    {"w:SetChildToggle(5, false)", 5, "ticked false"},
    {"Note('it is', tostring(w:GetChildToggle(5)))", 5, "it is false"},
    {"w:SetChildToggleChange(5, function(name, on, data) Note(name, data) end, 'seven') w:SetChildToggle(5, true)", 5,
     "Tick seven"},
    {"w:SetToggleChangeFunc(5, function(name) Note('only', name) end) w:SetChildToggle(5, false)", 5, "only Tick"},
    {"w:SetChildSlider(6, 30, 50, 0)", 6, "slider 30 of 50"},
    {"Note('value', w:GetChildSliderCurValue(6))", 6, "value 30"},
    {"w:SetChildSlider(21, 3, 9, 0)", 21, "slider 3 of 9"},
    {"Note('counted', w:GetChildSliderCurValue(21))", 21, "counted 3"},
    {"w:SetOrbFill(17, 0.5)", 17, "surface 100"},
    {"w:SetChildBossHPBar(16, 25, 100, 10)", 16, "slices 3 top 0.50"},
    {"w:SetChildBossHPBar(16, 20, 100, true, 100)", 16, "slices 2 top 1.00"},
    {"w:SetChildEraseProgress(15, function(share) Note('rubbed', share) end)", 15, "rubbed 0"},
    {"w:SetChildEraseProgressIsShow(15, false)", 15, "card false"},
    {"w:SetChildProgressOnValueChang(6, function(text, share) Note('share', share) end) w:SetChildProgress(6, 1, 3)", 6,
     "share 0.33"},
    {"w:SetAcceleratorOn(0, false)", 0, "runs false"},
    {"w:SetChildAnimatorInteger(0, 'nStateID', 4)", 0, "state 4"},
    // ---- movements, which the test gives one second each
    {"w:SetChildActive(0, true)", 0, "active true"},
    {"w:SetChildDOMove(0, Vector3.New(1, 1, 1), 0.5, function() Note('moved') end)", 0, "moved"},
    {"w:SetChildDOLocalMove(0, Vector3.New(5, 6, 7), 0.5)", 0, "at 5 6 7"},
    {"w:SetChildDOLocalMoveX(0, 8, 0.5)", 0, "at 8 6 7"},
    {"w:SetChildDOLocalMoveY(0, 9, 0.5)", 0, "at 8 9 7"},
    {"w:SetChildDOAnchorPos(1, Vector2.New(5, 6), 0.5)", 1, "anchored 5 6"},
    {"w:SetChildDOAnchorPosX(1, 7, 0.5)", 1, "anchored 7 6"},
    {"w:SetChildDOAnchorPosY(1, 8, 0.5)", 1, "anchored 7 8"},
    {"w:SetChildDOLocalRotate(0, Vector3.New(0, 0, 90), 0.5, 0)", 0, "turned 90"},
    {"w:SetChildDOScale(0, 3, 0.5, nil, 6)", 0, "scale 3.0 3.0 3.0"},
    {"w:SetChildDOScaleX(0, 4, 0.5, nil, 6)", 0, "scale 4.0 3.0 3.0"},
    {"w:SetChildImageDOColor(1, Color.New(1, 1, 0, 1), 0.5)", 1, "colour 1.0 1.0 0.0 1.0"},
    {"w:SetChildImageDOFade(1, 0.2, 0.5)", 1, "colour 1.0 1.0 0.0 0.2"},
    {"w:SetChildGraphicDOFade(1, 0.4, 0.5)", 1, "colour 1.0 1.0 0.0 0.4"},
    {"w:SetChildTextDOColor(2, Color.New(1, 1, 0, 1), 0.5)", 2, "colour 1.0 1.0 0.0 1.0"},
    {"w:SetChildTextDOFade(2, 0.2, 0.5)", 2, "colour 1.0 1.0 0.0 0.2"},
    {"Note('without', w:SetChildTextDOFade(0, 1, 1))", 0, "without 0"},
    {"w:SetChildCanvasGroup(0, 0.5)", 0, "alpha 0.5"},
    {"w:SetChildCanvasGroupDOFade(0, 0.1, 0.5)", 0, "alpha 0.1"},
    {"w:SetChildSliderDOValue(6, 40, 0.5, false)", 6, "slider 40"},
    {"w:SetChildDOLocalMoveX(0, 20, 9) w:SetChildComponentDOKill(0, true)", 0, "at 20"},
    {"w:SetChildDOTweenAnimation_DOPlay(0, 'open', 1, 3)", 0, "at 0 0 50"},
    {"w:SetChildUITransitionMgrPlay(0, 0)", 10, "active true"},
    {"w:SetChildUITransitionMgrReSet('in') Note(pcall(w.SetChildUITransitionMgrReSet, w, 5))", 10, "no transitions 5"},
    // ---- larger controls
    {"Note('ellipse', N(w:GetChildEllipseList(10)))", 10, "ellipse Path"},
    {"w:SetChildPointLineMapEffect(10, 0, true) w:SetChildPointLineMapEffect(10, 0, false) "
     "w:SetChildPointLineMap(10, {{0, 0}, {100, 0}}, 1)",
     10, "1 true 2 false"},
    {"Note('numbers', pcall(w.SetChildPointLineMap, w, 10, {1, 2, 3}, 1))", 10, "numbers false"},
    {"w:SetChildPointLineMapHL(10, 2)", 10, "2 true"},
    {"Note('point', w:GetChildPointLineMapElement(10, 0, true):name())", 10, "point P"},
    {"w:SetChildSlots(10, 0, w:GetCommonComponent(5, 'RectTransform'))", 5, "in Path"},
    {"w:SetChildSlotsEx(10, 0, w:GetCommonComponent(7, 'RectTransform'), 3, 4, false)", 7, "in Path at 3 4"},
    {"w:SetChildSlotsByIndex(10, 0, 6, 5, 6, false)", 6, "in Path at 5 6"},
    {"w:BindChildAnimationBindSlot(10) Note('bound')", 10, "bound"},
    // ---- the project's own controls
    {"w:SetChildAnimationID(11, 0) w:SetChildAnimationID(11, 7, true)", 11, "film native true"},
    {"w:StopChildAnimation(11)", 11, "shown false"},
    {"w:SetChildAnimationSyncParentScale(11, true)", 11, "follows true"},
    {"w:SetChildRawImage(12, 0, '', 'none.png', true)", 12, "photo native true"},
    {"Note('icon', N(w:GetChildItemIcon(11)), N(w:GetChildEnhanceScrollerLua(14)))", 11, "icon Item Rows"},
    {"w:SetChildSimpleList(11, 2, true)", 11, "rows 2"},
    {"w:SetChildSimpleListAndWinlua(11, 3, w)", 11, "rows 3"},
    {"log = '' w:SetChildRefreshList(11, 2)", 11, "log refreshed 2"},
    {"w:SetChildDragClick(11, function() Note('dragged') end, true) "
     "w:GetCommonComponent(11, 'CSGUI.CSGUIDragListeners').OnClick:Invoke()",
     11, "dragged"},
    {"w:SetClickerEvent('Clicker', nil, nil, function() Note('let go') end, nil) "
     "w:GetChildTransform(-1):Find('Clicker'):sceneObject():GetComponent('CSGUI.CSGUIClicker').OnUpEvent:Invoke()",
     11, "let go"},
    {"w:SetChildLinkImageTextButtonClick(13, function(tag) Note('tag', tag) end) "
     "w:GetCommonComponent(13, 'LinkImageText').onButtonClick('seven')",
     13, "tag seven"},
    {"w:SetChildLinkImageTextHRefClick(13, function(name, value) Note('href', name, value) end) "
     "w:GetCommonComponent(13, 'LinkImageText').onHRefClick('a', 'b')",
     13, "href a b"},
    // ---- copies of templates
    {"Note(N(w:CreateFromTransformPrefab(0, -1)), N(w:GetPrefabTransform(0)))", 0, "Plain(Clone) Plain"},
    {"Note(N(w:CreateWidgetFromPrefab(1, -1)), N(w:CreateWindowLuaFromPrefab(1, -1)))", 0, "Sub(Clone) Sub(Clone)"},
    {"Note('rect', N(w:CreateFromRectTransformPrefab(0, -1)), N(w:GetPrefabRectTransform(0)))", 0,
     "rect Plain(Clone) Plain"},
    {"Note('made', N(w:InstantiatePrefab(0, -1)), N(w:GetPrefabGameObject(0)))", 0, "made Plain(Clone) Plain"},
    {"Note('kinds', N(w:GetPrefabWidgetBase(1)), N(w:GetPrefabWindowLua(1)))", 0, "kinds Sub Sub"},
    {"w:ClonePrefabAndReplaceChildren(1, 8, false, false)", 8, "Sub(Clone) in Bag"},
    {"w:ClonePrefabAndReplaceChildren('Door', 8, false, false)", 8, "Door in Bag"},
    {"local old = w:ClonePrefab('Door') old:SetName('Gate') w:ReplaceChild(old:transform(), 8, false, false)", 8,
     "Gate"},
    {"w:SetChildTransform(8, w:GetChildTransform(4))", 8, "Ok in Bag"},
    {"Note('found', N(w:GetChildWindowLua(9)), N(w:GetChildWidgetBase(9)), N(w:GetCommonComponent(9, "
     "'TouchEvent')))",
     9, "found Sub Sub Sub"},
    // ---- the widget itself
    {"w:SetLuaTable({[80000002] = 'Batch'})", 2, "text 'Batch'"},
    {"w:SetLuaTable({[20000001] = false})", 1, "active false"},
    {"w:SetLuaTable({[20000001] = true, [30000001] = true})", 1, "gray true"},
    {"w:SetLuaTable({[40000004] = {'sword', false}, [60000004] = 0.75})", 4, "sprite true fill 0.75"},
    {"w:SetLuaTable({[70000011] = 0}) w:SetLuaTable({[220000011] = false})", 11, "follows false"},
    {"w:SetLuaTable({[90000002] = '#ff00ff'})", 2, "colour 1.0 0.0 1.0 1.0"},
    {"w:SetLuaTable({[90000002] = 'no colour'})", 2, "colour 1.0 1.0 1.0 1.0"},
    {"w:SetLuaTable({[100000018] = {'chosen', '', false, false}})", 18, "colour 0.3 0.3 0.3 1.0"},
    {"w:SetLuaTable({[110000001] = {0, 0, false}})", 1, "wears gold"},
    {"w:SetLuaTable({[140000004] = 'Button'})", 4, "button false"},
    {"w:SetLuaTable({[150000004] = 'Button'})", 4, "button true"},
    {"w:SetLuaTable({[200000012] = {0, '', 'none.png', false}})", 12, "photo native false"},
    {"w:SetLuaTable({[210000005] = true})", 5, "ticked true"},
    {"w:SetLuaTable({[400000000] = 0.5})", -1, "scale 0.5 0.5 0.5"},
    {"w:SetLuaTable({[610000000] = function() Note('batched') end}) w:GetCommonComponent(-1, "
     "'TouchEvent'):ClickInvoke()",
     -1, "batched"},
    {"log = '' w:CallLuaFunction('Clicked')", 2, "log clicked"},
    {"w:SetupCommand_SetButtonClick(function(key, id) Note(key, id) end) "
     "w:SetupCommand('Ok.buttonClick=buy;Label.text=a.b=c;') w:InvokeChildButtonOnClick(4)",
     2, "text 'a.b=c' log"},
    {"w:StopAllTimers() w:StopTimer(w:StartTimer(0.1, 1, function() Note('late') end)) "
     "w:StartTimer(0.1, 1, function() Note('rang') end)",
     0, "rang"},
    {"local t = DOTweenProxyExtensions.DOLocalMoveX(w:GetChildTransform(0), 60, 9, false) "
     "local id = w:AddTweenProxyToCache(t) w:SetTweennerProxySetLoops(id, 1, 0) w:StopTweenProxyWidthId(id)",
     0, "at 60"},
    {"w:KillTweenProxyWithId(w:SetChildDOLocalMoveX(0, 70, 9), true) w:KillAllTweenProxy()", 0, "at 70"},
    {"w:SetActive(false)", -1, "active false"},
};

TEST_F(ChildOperationsTest, EachScriptOperationHasItsExpectedEffect) {
    for (const Case& each : cases) {
        EXPECT_THAT(Look(each.child), testing::Not(testing::HasSubstr(each.seen))) << "before " << each.call;
        EXPECT_NO_THROW(scripts.Run(each.call)) << each.call;
        world.Frames(10, 0.1f);
        // Bundles take time to load.
        world.RunUntil([&] { return Look(each.child).find(each.seen) != std::string::npos; }, 1);
        EXPECT_THAT(Look(each.child), testing::HasSubstr(each.seen)) << "after " << each.call;
    }
    EXPECT_THAT(world.TakeComplaints(), testing::Contains("Unable to find any MaskableGraphic in Plain "));

    std::string all;
    for (const Case& each : cases) all += each.call;
    scripts.Run("names = {} for name in pairs(CSGUI.CSGUIWidgetBase) do names[#names + 1] = name end");
    for (const std::string& name : scripts.Table("_G").Get<std::vector<std::string>>("names"))
        EXPECT_THAT(all, testing::HasSubstr(name)) << "no line of the table covers " << name;
}

// Scripts fill windows, tabs and rows before they are shown.
TEST_F(ChildOperationsTest, ChangesBeforeAChildAwakesAreKept) {
    const Case told[] = {{"w:SetChildCSImageIcon(8, 'sword', false)", 8, "sprite true"},
                         {"w:StopChildAnimation(11)", 11, "shown false"},
                         {"w:SetOrbFill(17, 0.5)", 17, "surface 100"},
                         {"w:SetChildTMPGradientAdvance(19, 0, '')", 19, "advanced false"},
                         {"w:SetChildSlider(21, 3, 9, 0)", 21, "slider 3 of 9"},
                         {"w:SetChildImageMaterialSetter(22, '_Glow', 0.5, false)", 22, "glow 0.5"}};
    for (const Case& each : told) {
        SceneObject& tab = SceneObject::Create("tab", &widget->transform());
        tab.SetActive(false);
        Transform& child = *widget->GetChildTransform(each.child);
        // The child has cached its image, and the copy would inherit that. But the copy must be like a child that has
        // never been awake.
        if (auto* image = child.GetComponent<CSGUIImage>()) image->IconImage = nullptr;
        if (auto* film = child.GetComponent<SpriteAnimationPlayer>()) film->visualize = nullptr;
        widget->SetChildTransform(each.child, &Instantiate(child, {.parent = &tab.transform()}));
        scripts.Run(each.call);
        world.Frames(10, 0.1f);
        tab.SetActive(true);
        world.Frames(10, 0.1f);
        EXPECT_THAT(Look(each.child), testing::HasSubstr(each.seen)) << "after " << each.call;
    }
}

TEST_F(ChildOperationsTest, ChildHiddenByAScriptDuringACutSceneStaysHidden) {
    for (const auto& [call, child] : {std::pair("w:SetChildActive(1, false)", 1), {"w:SetActive(false)", -1}}) {
        SceneObject& object = *widget->GetChildGameObject(child);
        Claim<bool> story;
        ClaimSwitch(story, object, false);
        scripts.Run(call);
        story.End();
        EXPECT_FALSE(object.activeSelf()) << call;
    }
}

TEST_F(ChildOperationsTest, LastRequestedPictureIsShown) {
    const auto shown = [&] {
        const Sprite* sprite = widget->GetChildImage(8)->overrideSprite();
        return sprite ? sprite->name() : "none";
    };
    scripts.Run(R"(
        w:SetChildCSImageIcon(8, 'sword', false)
        w:SetChildCSImageSprite(8, 'ui/shields.ab', 'shield')
        w:SetChildCSImageIcon(8, 'sword', false)
        w:SetChildIcon(1, 'sword', false, false)
        w:SetChildSpriteByPrefabIndex(1, -1, false)
        w:SetChildIcon(4, 'sword', false, false)
        w:SetChildSpriteMaterialByName(4, 'gem', false))");
    EXPECT_EQ(shown(), "none") << "the bundles must still be loading";
    world.RunUntil([&] { return shown() != "none"; });
    world.Frames(10, 0.1f);
    EXPECT_EQ(shown(), "sword");
    EXPECT_FALSE(widget->GetChildImage(1)->overrideSprite());
    ASSERT_TRUE(widget->GetChildImage(4)->overrideSprite());
    EXPECT_EQ(widget->GetChildImage(4)->overrideSprite()->name(), "gem");
    widget->GetChildImage(1)->SetEnabled(false);  // as in a template whose picture is chosen later
    scripts.Run("w:SetChildIcon(1, 'axe', false, true)");
    world.Frames(10, 0.1f);
    EXPECT_FALSE(widget->GetChildImage(1)->enabled()) << "a missing icon must not be shown as a plain rectangle";
    for (const char* icon : {"sword", "axe"}) {
        scripts.Run(fmt::format("w:SetChildIcon(1, '{}', true, true)", icon));
        world.Frames(10, 0.1f);
    }
    UIImage& item = *widget->GetChildImage(1);
    EXPECT_EQ(item.mainTexture(), &Texture::Plain("clear")) << "the former icon is gone";
    scripts.Run("w:SetChildSizeDelta(1, 80, 80) w:SetChildSpriteMaterialByName(1, 'gold', true)");
    EXPECT_TRUE(item.enabled() && item.rectTransform().rect().width == 80) << "an item's image must still take taps";
    item.SetOverrideSprite(nullptr);
    EXPECT_EQ(item.mainTexture(), &Texture::white()) << "without any icon, the template's own look must return";
    scripts.Run("w:SetChildCSImageIcon(8, 'axe', false)");
    world.Frames(10, 0.1f);
    EXPECT_EQ(widget->GetChildImage(8)->mainTexture(), &Texture::Plain("clear"));
    scripts.Run("w:SetChildCSImageIcon(8, '', false)");
    EXPECT_EQ(widget->GetChildImage(8)->mainTexture(), &Texture::white()) << "the template's own look";
    scripts.Run("w:SetChildCSImageIcon(8, 'sword', false)");
    world.Frames(10, 0.1f);
    auto& fading = *widget->GetChildImage(8)->GetComponent<CSGUIImage>();
    fading.waitForDownload = false;
    fading.fadeTime = 0.3f;
    scripts.Run("w:SetChildCSImageSprite(8, 'ui/icons.ab', 'axe')");
    world.Frames(10, 0.1f);
    EXPECT_THAT(world.TakeComplaints(), testing::Contains("unable to load asset ui/icons.ab axe"));
    EXPECT_EQ(shown(), "sword");
    EXPECT_EQ(widget->GetChildImage(8)->color(), Color::white) << "the old picture must not stay black";
    fading.waitForDownload = true;
    scripts.Run("w:SetChildCSImageSprite(8, 'ui/hats.ab', '')");
    world.Frames(10, 0.1f);
    EXPECT_EQ(shown(), "sword") << "without a name, the bundle's first picture must not be shown";
    scripts.Run("w:SetChildCSImageIcon(8, '', false)");
    EXPECT_EQ(shown(), "none") << "the picture must be cleared although the new one doesn't exist";
    scripts.Run("w:SetChildCSImageSprite(8, 'ui/hats.ab', 'hat') w:SetChildCSImageIcon(8, '', false)");
    world.Load("ui/hats.ab");
    world.Frames(10, 0.1f);
    EXPECT_EQ(shown(), "none");

    SceneObject& object = SceneObject::Create("portrait");
    object.AddComponent<UIImage>();
    auto& portrait = object.AddComponent<CSGUIImageLoader>([](auto& made) { made.assetNameToLoad = "hat"; });
    portrait.SetIcon("sword");
    world.Frames(10, 0.1f);
    EXPECT_TRUE(portrait.IconImage->overrideSprite()) << "the template's own icon is the older request";
    auto& shield = SceneObject::Create("shield").AddComponent<CSGUIImageLoader>(
        [](auto& made) { made.IconImage = &made.sceneObject().template AddComponent<UIImage>(); });
    shield.SetIcon("sword");
    shield.SetTexture("ui/shields.ab", "shield");
    world.Frames(10, 0.1f);
    ASSERT_TRUE(shield.IconImage->overrideSprite());
    EXPECT_EQ(shield.IconImage->overrideSprite()->name(), "shield");
}

TEST_F(ChildOperationsTest, CopiesOfTemplatesKeepTheirPictures) {
    const auto pass = [&] { world.Frames(10, 0.1f); };
    const auto hasPicture = [](const Component& card) { return bool(card.GetComponent<UIImage>()->sprite()); };
    scripts.Run(R"(
        UI = Lua.UIManager
        UI.sOnCSGUIPreloadWindowLuaLoaded = function(key, template) kept = template end
        UI.PreLoadWindow('card', 'ui/shields.ab', 'Card', false, false))");
    ASSERT_TRUE(world.RunUntil([&] { return scripts.Table("_G").Get<Template*>("kept") != nullptr; }));
    pass();
    scripts.Run("card = UI.CreateWidget(kept, 0, 'ui/shields.ab') kept = nil collectgarbage()");
    pass();
    auto& card = *scripts.Table("_G").Get<CSGUIWidgetBase*>("card");
    EXPECT_TRUE(hasPicture(card));
    widget->m_AddressableAssetBundlePackage->assetbundleName = "ui/shields.ab";
    SceneObject& copy = widget->ClonePrefab("Card");
    Destroy(card.sceneObject());
    pass();
    EXPECT_TRUE(hasPicture(copy.transform()));
    Destroy(copy);
    pass();
    EXPECT_FALSE(AssetBundleCacheManager::Instance().GetAssetBundle("ui/shields.ab"))
        << "the bundle must be released with its last user";
    UIManager::sOnCSGUIPreloadWindowLuaLoaded = {};
}

TEST_F(ChildOperationsTest, PlainChildCanBeMovedAfterItBecomesARectangle) {
    widget->ChildTransformArray.push_back(&SceneObject::Create("Bare", &widget->transform()).transform());
    scripts.Run(R"(
        bare = w:GetChildTransform(24)
        w:SetChildDOLocalMoveY(24, 9, 0.5)
        w:SetChildDOScale(24, 3, 0.5, nil, 6)
        w:SetChildAnchoredPos(24, 5, 6)
        bare:SetLocalPosition(Vector3.New(7, 6, 1)))");
    world.Frames(10, 0.1f);
    EXPECT_THAT(Look(24), testing::HasSubstr("at 7 9 1"));
    EXPECT_THAT(Look(24), testing::HasSubstr("scale 3.0 3.0 3.0"));
}

// Repeats the calls with other numbers and empty texts: at most they may fail with an error message.
TEST_F(ChildOperationsTest, InvalidArgumentsFailWithAMessage) {
    scripts.Run(R"(
        local odd = {'-1', '-2', '-3', '0', '25', '0.5', '1e9', '-1e9', '2^31', '1/0', '0/0'}
        silent = ''
        function Twist(call)
            call = call:gsub('%f[%w_]%d[%d.]*', function(number)
                return math.random(3) == 1 and '(' .. odd[math.random(#odd)] .. ')' or number
            end):gsub("'[^']*'", function(text) return math.random(9) == 1 and "''" or text end)
            local ok, problem = pcall(loadstring(call) or error)
            if not ok and tostring(problem) == '' then silent = silent .. call end
        end)");
    const char* seed = std::getenv("SEED");
    scripts.Run(fmt::format("math.randomseed({})", seed ? seed : "7"));
    for (const Case& each : cases) {
        if (std::string(each.call).find("SimpleList") != std::string::npos)
            continue;  // A list of a billion items would take too long.
        if (seed) fmt::print(stderr, "CALL {}\n", each.call);
        for (int i = 0; i < 5; ++i) scripts.Function("Twist")(each.call);
        world.Frames(2, 0.1f);
    }
    EXPECT_EQ(scripts.Table("_G").Get<std::string>("silent"), "");
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
