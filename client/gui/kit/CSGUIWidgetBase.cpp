/*
 * Finds a widget's children and their components by index, swaps children for copies of templates,
 * and connects touches, timers and setup commands. The child lookups start at the virtual
 * GetChildTransform, and the images and texts they find are kept in found_. That cache belongs to
 * the present children, so a child has to be replaced through SetChildTransform, which clears its
 * entry. Lookups that return a pointer give null for a missing child or component, while Child,
 * Rectangle and Image throw.
 */
#include "client/gui/kit/CSGUIWidgetBase.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"
#include "client/frame/time/TimerComponent.h"
#include "client/gui/kit/CSGUIWidgetSetupCommandModule.h"
#include "client/gui/kit/ChildOperations.h"
#include "client/ui/text/UILocale.h"
#include "client/ui/touch/TouchEvent.h"
#include "engine/ui/controls/Button.h"

namespace client {

// ---- children

Transform* CSGUIWidgetBase::GetChildTransform(int index) {
    // The result can be null: the widget may have no parent, and a place in the list may be empty.
    if (index == -2) return transform().parent();
    if (index == -1) return &transform();
    if (index >= 0 && index < int(ChildTransformArray.size())) return ChildTransformArray[size_t(index)].get();
    LogError("{1}'s childTransformArray out of bound {0} return this.transform as result", index, name());
    return &transform();
}

// Stricter than GetChildTransform: -1 and -2 are refused too, since neither the widget nor its
// parent has a place in the list that could be replaced.
void CSGUIWidgetBase::CheckChild(int index) const {
    if (index < 0 || index >= int(ChildTransformArray.size()))
        throw OutOfRange(
            fmt::format("{} has {} children, but none with the index {}", name(), ChildTransformArray.size(), index));
}
void CSGUIWidgetBase::SetChildTransform(int index, Transform* tr) {
    CheckChild(index);
    ChildTransformArray[size_t(index)] = tr;
    // The cached image and text belong to the former child. Without this, later calls would go on
    // changing that one.
    FoundOn(index) = {};
}

SceneObject* CSGUIWidgetBase::GetChildGameObject(int index) {
    Transform* child = GetChildTransform(index);
    return child ? &child->sceneObject() : nullptr;
}

Graphic* CSGUIWidgetBase::GetChildGraphic(int index) {
    const SceneObject* child = GetChildGameObject(index);
    return child ? ChildOperations::FindInside<Graphic>(*child) : nullptr;
}

// Places are indexes plus 2, so that -2 becomes 0. With 3 children there are 5 places: index 2 has
// place 4, while index 3 gives 5 and ends at foundOnNone_. Growing the vector can move its
// entries, so a reference from an earlier call must not be kept.
CSGUIWidgetBase::Found& CSGUIWidgetBase::FoundFirst(size_t place) {
    const size_t places = ChildTransformArray.size() + 2;
    // Emptied at each use, because callers store what they find in it. An unknown index is
    // therefore looked up afresh each time.
    if (place >= places) return foundOnNone_ = {};
    found_.resize(places);
    return found_[place];
}

UIImage* CSGUIWidgetBase::GetChildImage(int index) {
    Ref<UIImage>& image = FoundOn(index).image;
    if (image) return image.get();
    const SceneObject* child = GetChildGameObject(index);
    UIImage* found = child ? ChildOperations::FindInside<UIImage>(*child) : nullptr;
    // an inactive image isn't cached, because the next call may find an active one
    if (found && found->sceneObject().activeInHierarchy()) image = found;
    return found;
}

AnyText* CSGUIWidgetBase::GetChildAnyText(int index) {
    std::optional<TextComponentCache>& text = FoundOn(index).text;
    // Unlike an image, a failed search is remembered as well: the optional is then set but holds
    // no text. The child isn't searched again until SetChildTransform clears the entry.
    if (!text) {
        const Transform* child = GetChildTransform(index);
        text = child ? TextComponentCacheUtils::GetTextComponentCache(*child) : TextComponentCache::Get();
    }
    return text->any();
}

void CSGUIWidgetBase::ThrowMissing(int index, const std::string& what) {
    throw MissingObject(fmt::format("child {} of {} has no {}", index, name(), what));
}
// Throws for an empty place or a missing parent. An unknown index doesn't get that far, as
// GetChildTransform has already put the widget in its place.
Transform& CSGUIWidgetBase::Child(int index) {
    if (Transform* child = GetChildTransform(index)) return *child;
    throw MissingObject(fmt::format("{} has no child {}", name(), index));
}
RectTransform& CSGUIWidgetBase::Rectangle(int index) {
    return RectTransform::Of(Child(index).sceneObject());
}
UIImage& CSGUIWidgetBase::Image(int index) {
    if (UIImage* image = GetChildImage(index)) return *image;
    ThrowMissing(index, "image");
}

// ---- copies of templates

Transform* CSGUIWidgetBase::GetPrefabTransform(int index) const {
    return index >= 0 && index < int(TransformPrefabArray.size()) ? TransformPrefabArray[size_t(index)].get() : nullptr;
}

Transform* CSGUIWidgetBase::CreateFromTransformPrefab(int prefab, int child) {
    const Transform* original = GetPrefabTransform(prefab);
    if (!original) return nullptr;
    // The child becomes the parent of the copy, so -1 puts the copy below the widget and -2 beside
    // it.
    return &CloneUtility::CloneGameObject(original->sceneObject(), nullptr, {.parent = GetChildTransform(child)})
                .transform();
}

CSGUIWidgetBase* CSGUIWidgetBase::CreateWidgetFromPrefab(int prefab, int child) {
    Transform* copy = CreateFromTransformPrefab(prefab, child);
    if (!copy) return nullptr;
    copy->sceneObject().SetActive(true);
    // Null here can also mean that the copy exists but has no widget component.
    return copy->GetComponent<CSGUIWidgetBase>();
}

void CSGUIWidgetBase::ClonePrefabAndReplaceChildren(int prefab, int childIndex, bool copyPosition,
                                                    bool worldPositionStays) {
    // Checked before copying, so that a wrong index doesn't leave an unused copy behind.
    CheckChild(childIndex);
    // The copy starts below the widget itself. ReplaceChild then moves it to the old child's
    // parent, or leaves it there if the place was empty.
    if (Transform* copy = CreateFromTransformPrefab(prefab, -1))
        ReplaceChild(*copy, childIndex, copyPosition, worldPositionStays);
}

void CSGUIWidgetBase::ClonePrefabAndReplaceChildren(const std::string& assetName, int childIndex, bool copyPosition,
                                                    bool worldPositionStays) {
    CheckChild(childIndex);
    const Transform* old = GetChildTransform(childIndex);
    if (old && old->name() == assetName) return;
    SceneObject& copy = ClonePrefab(assetName);
    // The name is what the comparison above recognizes at the next call with the same asset.
    copy.SetName(assetName);
    ReplaceChild(copy.transform(), childIndex, copyPosition, worldPositionStays);
}

SceneObject& CSGUIWidgetBase::ClonePrefab(const std::string& assetName) {
    if (!m_AddressableAssetBundlePackage)
        throw MissingObject(fmt::format("{} has no bundle for {}", name(), assetName));
    return AssetLoader::CloneGameObjectFromAssetbundle(*m_AddressableAssetBundlePackage, assetName);
}

void CSGUIWidgetBase::ReplaceChild(Transform& newTrans, int childIndex, bool copyPosition, bool worldPositionStays) {
    // Read before the list changes. For an index such as -1 this is the widget itself, but
    // CheckChild in SetChildTransform then throws, so the widget never reaches Destroy below.
    Transform* old = GetChildTransform(childIndex);
    SetChildTransform(childIndex, &newTrans);
    if (!old) return;
    newTrans.SetParent(old->parent(), worldPositionStays ? Placement::World : Placement::Local);
    // Copied after the change of parent, because an anchored position is relative to the parent.
    if (copyPosition)
        RectTransform::Of(newTrans.sceneObject())
            .SetAnchoredPosition(RectTransform::Of(old->sceneObject()).anchoredPosition());
    Destroy(old->sceneObject());
}

// ---- setup commands

static CSGUIWidgetSetupCommandModule& ModuleOf(std::shared_ptr<CSGUIWidgetSetupCommandModule>& module,
                                               const CSGUIWidgetBase& owner) {
    // Created at the first use by either function below, so that widgets without setup commands do
    // without a module.
    if (!module) {
        module = std::make_shared<CSGUIWidgetSetupCommandModule>();
        module->Initialize(owner);
    }
    return *module;
}
void CSGUIWidgetBase::SetupCommand(const std::string& input) {
    ModuleOf(m_WidgetSetupCommandModule, *this).Parse(*this, input);
}
void CSGUIWidgetBase::SetupCommand_SetButtonClick(
    std::function<void(const std::string& key, const std::string& clickId)> func) {
    ModuleOf(m_WidgetSetupCommandModule, *this).buttonClick = std::move(func);
}

// ---- the widget itself

void CSGUIWidgetBase::SetTouchEvent(const TouchCallback& touchEVT, int flags) {
    // The callback can outlive the widget, so it holds a Ref and checks it before each call. It
    // takes and ignores whatever arguments the event passes.
    auto tell = [self = Ref<CSGUIWidgetBase>(this), touchEVT](CSGUIEvent event) {
        return [=](auto...) {
            if (self) touchEVT(event, 1, self.get());
        };
    };
    auto wants = [&](CSGUIEvent event) { return flags & int(event); };
    // This flag overrides the others: 9, a button click and a touch down, connects only the click.
    // Listeners add up here, while the assignments below replace the earlier handler.
    if (wants(CSGUIEvent::BUTTON_CLICK_EVT)) {
        if (auto* button = ChildOperations::FindInside<Button>(sceneObject()))
            button->onClick.Add(tell(CSGUIEvent::BUTTON_CLICK_EVT));
        return;
    }
    auto* touch = ChildOperations::FindInside<TouchEvent>(sceneObject());
    if (!touch) return;
    // With flags 5, OnPressDown and OnClickListen are set and OnPressUp keeps the handler it had.
    if (wants(CSGUIEvent::TOUCH_DOWN_EVT)) touch->OnPressDown = tell(CSGUIEvent::TOUCH_DOWN_EVT);
    if (wants(CSGUIEvent::TOUCH_UP_EVT)) touch->OnPressUp = tell(CSGUIEvent::TOUCH_UP_EVT);
    if (wants(CSGUIEvent::TOUCH_CLICK_EVT)) touch->OnClickListen = tell(CSGUIEvent::TOUCH_CLICK_EVT);
}

void CSGUIWidgetBase::SetActive(bool val) {
    sceneObject().SetActive(val);
}

uint32_t CSGUIWidgetBase::StartTimer(float interval, uint32_t count, TimerComponent::TimeDelegate callback) {
    // One component serves all timers of the widget. The stop functions don't create it, so they
    // do nothing before the first StartTimer.
    if (!mTimerObject) mTimerObject = &sceneObject().AddComponent<TimerComponent>();
    return mTimerObject->StartTimer(interval, count, std::move(callback));
}
void CSGUIWidgetBase::StopTimer(uint32_t id) {
    if (mTimerObject) mTimerObject->StopTimer(id);
}
void CSGUIWidgetBase::StopAllTimers() {
    if (mTimerObject) mTimerObject->StopAllTimers();
}

void CSGUIWidgetBase::Awake() {
    CSGUIResourceLoader::Awake();
    UILocaleRuntime::Localize(sceneObject());
}
void CSGUIWidgetBase::OnDestroy() {
    // From here on, GetChildTransform knows only -1 and -2.
    ChildTransformArray.clear();
    m_DOTweenProxyCache.KillAllTweenProxy();
    // Comes last, since it gives up the sprites: the tweens are ended by then.
    CSGUIResourceLoader::OnDestroy();
}

}  // namespace client
