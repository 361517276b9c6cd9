#include "engine/ui/controls/Dropdown.h"

#include "engine/core/Instantiate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"

namespace engine {

void Dropdown::SetValue(int value) {
    value = std::clamp(value, 0, std::max(0, int(options.size()) - 1));
    if (value == value_) return;
    value_ = value;
    RefreshShownValue();
    onValueChanged.Fire(value_);
}

void Dropdown::AddOptions(const std::vector<std::string>& texts) {
    for (const std::string& text : texts) options.push_back({text, nullptr});
    RefreshShownValue();
}

void Dropdown::ClearOptions() {
    options.clear();
    value_ = 0;
    RefreshShownValue();
}

static void Write(Graphic* text, UIImage* image, const Dropdown::Option* option) {
    if (auto* words = dynamic_cast<AnyText*>(text)) words->SetText(option ? option->text : "");
    if (!image) return;
    image->SetSprite(option ? option->image.get() : nullptr);
    image->SetEnabled(image->sprite() != nullptr);
}

void Dropdown::RefreshShownValue() {
    caption_.AreOthers(captionText, captionImage);
    Write(captionText.get(), captionImage.get(), size_t(value_) < options.size() ? &options[size_t(value_)] : nullptr);
}

void Dropdown::OnEnable() {
    Selectable::OnEnable();
    if (listTemplate) listTemplate->sceneObject().SetActive(false);
    RefreshShownValue();
}
void Dropdown::OnDisable() {
    Close();
    Selectable::OnDisable();
}

// Puts an object in front of everything that has the same sorting as the window.
static void PutInFront(SceneObject& object, const Canvas& window) {
    object.transform().SetParent(&window.rootCanvas().transform());
    const Canvas& sorter = window.sorter();
    if (sorter.isRootCanvas()) return;
    Canvas& own = object.AddComponent<Canvas>();
    own.SetOverrideSorting(true);
    own.SetSortingLayerId(sorter.sortingLayerId());
    own.SetSortingOrder(sorter.sortingOrder());
    object.AddComponent<GraphicRaycaster>();
}

void Dropdown::Open() {
    if (list_ || !listTemplate || !IsInteractable()) return;
    auto* example = listTemplate->sceneObject().GetComponentInChildren<Toggle>(true);
    const Canvas* window = Canvas::Above(transform());
    if (!example || !window) return;
    // A transparent area behind the list closes it when it is clicked.
    SceneObject& sheet = SceneObject::Create("Blocker", &window->rootCanvas().transform());
    PutInFront(sheet, *window);
    UIImage& clear = sheet.AddComponent<UIImage>();
    clear.SetColor(Color::clear);
    clear.rectTransform().Fill();
    sheet.AddComponent<Button>().onClick.Add({this, &Dropdown::Close});
    blocker_ = &sheet;

    SceneObject& list = Instantiate(listTemplate->sceneObject(), {.parent = listTemplate->parent()});
    list.SetName("Dropdown List");
    list_ = &list;
    list.SetActive(true);
    PutInFront(list, *window);
    PlaceList();
    auto* first = list.GetComponentInChildren<Toggle>(true);
    for (size_t i = 0; i < options.size(); ++i) {
        SceneObject& item =
            i == 0 ? first->sceneObject() : Instantiate(first->sceneObject(), {.parent = first->transform().parent()});
        Fill(item, int(i));
    }
    if (options.empty()) first->sceneObject().SetActive(false);
}

// Puts the list where its template is. Repeated when the template moves, as after the phone was turned.
void Dropdown::PlaceList() {
    placed_ = listTemplate->version();
    RectTransform& place = RectTransform::Of(*list_);
    place.SetPosition(listTemplate->position());
    // the copied size was relative to the template's parent, but the list has another one
    place.SetSize(0, listTemplate->size().x);
    place.SetSize(1, listTemplate->size().y);
}
void Dropdown::LateUpdate() {
    if (caption_.AreOthers(captionText, captionImage)) RefreshShownValue();
    if (list_ && listTemplate && placed_ != listTemplate->version()) PlaceList();
}

// Returns the component in `item`, a copy of `example`, that corresponds to `original` in `example`.
template <class T>
static T* Twin(SceneObject& item, const T* original, const Toggle& example) {
    if (!original) return nullptr;
    std::vector<std::string> way;
    for (const Transform* at = &original->transform(); at && at != &example.transform(); at = at->parent())
        way.insert(way.begin(), at->name());
    Transform* found = &item.transform();
    for (const std::string& name : way) found = found ? found->Find(name) : nullptr;
    return found ? found->sceneObject().GetComponent<T>() : nullptr;
}

void Dropdown::Fill(SceneObject& item, int index) {
    const Toggle& example = *listTemplate->sceneObject().GetComponentInChildren<Toggle>(true);
    Write(Twin(item, itemText.get(), example), Twin(item, itemImage.get(), example), &options[size_t(index)]);
    item.SetName(fmt::format("Item {}: {}", index, options[size_t(index)].text));
    item.SetActive(true);
    Toggle& toggle = *item.GetComponent<Toggle>();
    toggle.SetGroup(nullptr);
    toggle.onValueChanged.RemoveAllListeners();
    toggle.SetIsOn(index == value_);
    toggle.onValueChanged.Add([self = Ref<Dropdown>(this), index](bool) {
        if (!self) return;
        self->Close();
        self->SetValue(index);
    });
}

void Dropdown::Close() {
    if (list_) Destroy(*list_);
    if (blocker_) Destroy(*blocker_);
    list_ = blocker_ = nullptr;
}

}  // namespace engine
