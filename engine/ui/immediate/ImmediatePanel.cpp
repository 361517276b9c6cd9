#include "engine/ui/immediate/ImmediatePanel.h"

#include "engine/render/Render.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/UIImage.h"

namespace engine {
namespace {

constexpr float margin = 6, gap = 4, padding = 10, lineHeight = 17, tickSize = 14, barWidth = 8;
constexpr Color dark{0.09f, 0.11f, 0.15f, 0.86f}, raised{0.24f, 0.3f, 0.41f, 0.97f}, bright{0.95f, 0.77f, 0.43f, 1};

// Returns the canvas of all panels, which covers everything else. Also creates an EventSystem if there is none.
Transform& Top() {
    static Ref<Canvas> top;
    if (!top) {
        SceneObject& object = SceneObject::Create("Immediate drawing");
        object.KeepAcrossScenes();
        top = &object.AddComponent<Canvas>();
        top->SetSortingOrder(std::numeric_limits<int16_t>::max());
        object.AddComponent<GraphicRaycaster>();
        if (!EventSystem::current()) object.AddComponent<EventSystem>();
    }
    return top->transform();
}

void Put(RectTransform& rect, const Rect& place) {
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetPivot({0, 1});
    rect.SetSizeDelta(place.size());
    rect.SetAnchoredPosition({place.x, -place.y});
}

template <class T>
T& Add(const char* name, Transform& parent, bool touchable = false) {
    T& graphic = SceneObject::Create(name, &parent).AddComponent<T>();
    graphic.raycastTarget = touchable;
    return graphic;
}

Scrollbar& MakeBar(Transform& view) {
    UIImage& track = Add<UIImage>("Bar", view, true);
    track.SetColor(dark);
    track.rectTransform().SetAnchors({1, 0}, {1, 1});
    track.rectTransform().SetPivot({1, 0.5f});
    track.rectTransform().SetSizeDelta({barWidth, 0});
    UIImage& handle = Add<UIImage>("Handle", track.transform());
    handle.SetColor(raised);
    handle.rectTransform().Fill();
    return track.sceneObject().AddComponent<Scrollbar>([&](Scrollbar& bar) {
        bar.direction = SliderDirection::BottomToTop;
        bar.handleRect = &handle.rectTransform();
        bar.targetGraphic = &handle;
    });
}

}  // namespace

ImmediatePanel::ImmediatePanel(const std::string& name) : root_(&RectTransform::Of(SceneObject::Create(name, &Top()))) {
    root_->Fill();
    root_->SetPivot({0, 1});
}
ImmediatePanel::~ImmediatePanel() {
    if (!root_) return;
    root_->sceneObject().SetActive(false);
    Destroy(root_->sceneObject());
}

void ImmediatePanel::Begin() {
    used_ = 0;
    reorder_ = false;
    const Rect screen{0, 0, root_->size().x, root_->size().y};
    areas_.assign(1, {root_.get(), screen, {margin, margin}, {}});
}

void ImmediatePanel::End() {
    while (areas_.size() > 1) EndView();
    for (size_t i = used_; i < items_.size(); ++i) Drop(*items_[i]);
    items_.resize(used_);
}

void ImmediatePanel::Drop(Item& item) {
    if (item.back) {
        item.back->sceneObject().SetActive(false);
        Destroy(item.back->sceneObject());
    }
    item = {};
}

// ---- controls

void ImmediatePanel::Make(Item& item, Kind kind) {
    Drop(item);
    item.kind = kind;
    reorder_ = true;
    Transform& parent = *areas_.back().inside;
    if (kind == Label) {
        item.words = &Add<Text>("Label", parent);
        item.back = item.words;
        return;
    }
    if (kind == Picture) {
        item.back = &Add<RawImage>("Picture", parent);
        return;
    }
    item.back = &Add<UIImage>("Box", parent, kind != Box);
    SceneObject& object = item.back->sceneObject();
    if (kind == View) return;
    item.words = &Add<Text>("Words", object.transform());
    if (kind == Field) {
        item.field = &object.AddComponent<InputField>();
        item.field->textComponent = item.words;
        item.field->caretColor = bright;
        item.field->selectionColor = raised;
    } else if (kind != Box) {
        item.button = &object.AddComponent<engine::Button>();
        item.button->onClick.Add([&item] { item.clicked = true; });
    }
    if (kind == Toggle) {
        item.tick = &Add<UIImage>("Tick", object.transform());
        item.tick->SetColor(bright);
    }
}

ImmediatePanel::Item* ImmediatePanel::Next(Kind kind, const std::string& text, const ImmediatePlace& place) {
    if (used_ == items_.size()) items_.push_back(std::make_unique<Item>());
    Item& item = *items_[used_++];
    const float lines = 1 + float(std::count(text.begin(), text.end(), '\n'));
    Vec2 size = place.size;
    if (!place.at) size.y = std::max(size.y, lines * lineHeight + (kind == Label ? 4 : 8));
    const Area& area = areas_.back();
    const Vec2 corner = place.at.value_or(area.next);
    if (!Rect{area.seen.x, corner.y, 1, size.y}.Overlaps(area.seen)) {
        Drop(item);
        Lay(size, place.at);
        return nullptr;
    }
    if (item.kind != kind || !item.back || item.back->transform().parent() != area.inside) Make(item, kind);
    const float left = kind == Label ? 0 : kind == Toggle ? tickSize + 1.5f * padding : padding;
    if (item.words) {
        if (!item.field) item.words->SetText(text);
        item.words->SetHorizontalOverflow(HorizontalWrapMode::Overflow);
        item.words->SetVerticalOverflow(VerticalWrapMode::Overflow);
        item.words->SetAlignment(kind == Box || kind == Button ? TextAnchor::MiddleCenter : TextAnchor::MiddleLeft);
        item.words->SetColor(ImmediateDrawer::color);
        if (!place.at)
            size.x = std::max(size.x, std::ceil(item.words->preferredWidth()) + left + (left > 0 ? padding : 0));
    }
    const Rect at = Lay(size, place.at);
    Put(item.back->rectTransform(), at);
    if (item.back != item.words) {
        const bool flat = kind == Box || kind == Field || kind == View;
        item.back->SetColor((kind == Picture ? Color::white : flat ? dark : raised) * ImmediateDrawer::color);
        if (item.words) item.words->rectTransform().Fill(left, 0, kind == Toggle ? 0 : padding, 0);
    }
    if (item.tick) Put(item.tick->rectTransform(), {padding, (at.height - tickSize) / 2, tickSize, tickSize});
    if (reorder_) item.back->transform().SetAsLastSibling();
    return &item;
}

// ---- layout

Rect ImmediatePanel::Lay(const Vec2& size, const std::optional<Vec2>& at) {
    Area& area = areas_.back();
    const Vec2 corner = at.value_or(area.next);
    area.extent = Max(area.extent, corner + size);
    if (!at && area.inRow) {
        area.next.x += size.x + gap;
        area.rowHeight = std::max(area.rowHeight, size.y);
    } else if (!at) {
        area.next.y += size.y + gap;
    }
    return {corner.x, corner.y, size.x, size.y};
}

void ImmediatePanel::Zoom(float times) {
    root_->SetLocalScale(Vec3::one * times);
    areas_[0].seen = {0, 0, root_->size().x / times, root_->size().y / times};
}

void ImmediatePanel::Space(float pixels) {
    Vec2& next = areas_.back().next;
    (areas_.back().inRow ? next.x : next.y) += pixels;
}

void ImmediatePanel::BeginRow() {
    areas_.back().inRow = true;
    areas_.back().rowHeight = 0;
}

void ImmediatePanel::EndRow() {
    Area& area = areas_.back();
    area.inRow = false;
    area.next = {margin, area.next.y + area.rowHeight + gap};
}

Vec2 ImmediatePanel::BeginView(const Vec2& position, const ImmediatePlace& place) {
    // The view is as large as its content was in the last frame, if there is room.
    ImmediatePlace room = place;
    const Area outer = areas_.back();
    const Item* before = used_ < items_.size() ? items_[used_].get() : nullptr;
    if (!place.at) {
        const Vec2 wanted = before && before->scroll ? before->scroll->content->size() : Vec2{1, 1};
        room.size = Max(place.size, Min(wanted, outer.seen.max() - outer.next - Vec2{margin, margin}));
        room.at = outer.next;
    }
    Item* item = Next(View, {}, room);
    if (!place.at) Lay(room.size, std::nullopt);
    if (!item) {
        areas_.push_back({outer.inside, {}, {margin, margin}, {}});
        return position;
    }
    if (!item->scroll) {
        SceneObject& object = item->back->sceneObject();
        object.AddComponent<RectMask>();
        item->scroll = &object.AddComponent<ScrollRect>();
        item->scroll->movementType = MovementType::Clamped;
        item->scroll->content = &RectTransform::Of(SceneObject::Create("Content", &object.transform()));
        Put(*item->scroll->content, {});
        item->scroll->verticalScrollbar = &MakeBar(object.transform());
    }
    RectTransform& content = *item->scroll->content;
    if (!(position == item->pushed)) content.SetAnchoredPosition({-position.x, position.y});
    item->pushed = {-content.anchoredPosition().x, content.anchoredPosition().y};
    areas_.push_back({&content, {item->pushed.x, item->pushed.y, room.size.x, room.size.y}, {margin, margin}, {}});
    areas_.back().view = item;
    return item->pushed;
}

void ImmediatePanel::EndView() {
    if (areas_.size() < 2) throw InvalidOperation("EndScrollView was called without BeginScrollView");
    const Area area = areas_.back();
    areas_.pop_back();
    if (!area.view || !area.view->scroll) return;
    ScrollRect& scroll = *area.view->scroll;
    // Content that was skipped, because it is out of view, may be wider.
    const Vec2 size{std::max(scroll.content->size().x, area.extent.x + margin + barWidth), area.extent.y + margin};
    scroll.content->SetSizeDelta(size);
    scroll.verticalScrollbar->sceneObject().SetActive(size.y > scroll.view().size().y);
}

}  // namespace engine
