#include "engine/ui/immediate/ImmediateDrawer.h"

#include "engine/core/Log.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/immediate/ImmediatePanel.h"

namespace engine {

static std::vector<Ref<ImmediateDrawer>>& All() {
    static auto* all = new std::vector<Ref<ImmediateDrawer>>;
    return *all;
}
static ImmediatePanel* current = nullptr;  // panel of the drawer whose OnGUI is running
static ImmediatePanel& Panel() {
    if (!current) throw InvalidOperation("labels, buttons and other controls can only be drawn in OnGUI");
    return *current;
}

ImmediateDrawer::ImmediateDrawer() = default;
ImmediateDrawer::~ImmediateDrawer() = default;

void ImmediateDrawer::OnEnable() {
    All().push_back(this);
}
void ImmediateDrawer::OnDisable() {
    std::erase(All(), Ref<ImmediateDrawer>(this));
    panel_.reset();
}

void ImmediateDrawer::RunAll() {
    for (const Ref<ImmediateDrawer>& each : std::vector(All())) {
        if (!each) continue;
        // Taken out, since OnGUI may disable the drawer.
        std::unique_ptr<ImmediatePanel> panel = std::move(each->panel_);
        if (!panel) panel = std::make_unique<ImmediatePanel>(each->name());
        current = panel.get();
        current->Begin();
        color = Color::white;
        try {
            each->OnGUI();
        } catch (const std::exception& e) {
            LogException(e, each ? "OnGUI of " + each->Describe() : "OnGUI");
        }
        std::exchange(current, nullptr)->End();
        if (each && each->activeAndEnabled()) each->panel_ = std::move(panel);
    }
}

using Kind = ImmediatePanel::Kind;

void ImmediateDrawer::Label(const std::string& text, const Place& place) {
    Panel().Next(Kind::Label, text, place);
}
void ImmediateDrawer::Box(const std::string& text, const Place& place) {
    Panel().Next(Kind::Box, text, place);
}
bool ImmediateDrawer::Button(const std::string& text, const Place& place) {
    ImmediatePanel::Item* item = Panel().Next(Kind::Button, text, place);
    return item && std::exchange(item->clicked, false);
}
bool ImmediateDrawer::HeldButton(const std::string& text, const Place& place) {
    ImmediatePanel::Item* item = Panel().Next(Kind::Button, text, place);
    return item && (std::exchange(item->clicked, false) || item->button->pressed());
}

bool ImmediateDrawer::Toggle(bool on, const std::string& text, const Place& place) {
    ImmediatePanel::Item* item = Panel().Next(Kind::Toggle, text, place);
    if (!item) return on;
    on ^= std::exchange(item->clicked, false);
    item->tick->SetEnabled(on);
    return on;
}

std::string ImmediateDrawer::TextField(const std::string& text, const Place& place) {
    ImmediatePanel::Item* item = Panel().Next(Kind::Field, text, place);
    if (!item) return text;
    if (item->field->text() == item->given) item->field->SetText(text);
    return item->given = item->field->text();
}

void ImmediateDrawer::Picture(Texture* texture, const Place& place) {
    if (ImmediatePanel::Item* item = Panel().Next(Kind::Picture, {}, place))
        static_cast<RawImage&>(*item->back).SetTexture(texture ? texture : &Texture::white());
}

void ImmediateDrawer::Zoom(float times) {
    Panel().Zoom(times);
}
void ImmediateDrawer::Space(float pixels) {
    Panel().Space(pixels);
}
void ImmediateDrawer::BeginRow() {
    Panel().BeginRow();
}
void ImmediateDrawer::EndRow() {
    Panel().EndRow();
}
Vec2 ImmediateDrawer::BeginScrollView(const Vec2& position, const Place& place) {
    return Panel().BeginView(position, place);
}
void ImmediateDrawer::EndScrollView() {
    Panel().EndView();
}

}  // namespace engine
