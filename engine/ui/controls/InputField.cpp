#include "engine/ui/controls/InputField.h"

#include <hb.h>

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

// Returns the end of the next word after a position or, with `step` -1, the beginning of the previous word. Punctuation
// counts as a word of its own, and so does each Chinese character.
int NextWordEdge(std::u32string_view text, int from, int step) {
    enum Kind { Blank, Letter, Punctuation, Ideograph };
    const auto kind = [&](int position) {
        const char32_t c = text[size_t(step < 0 ? position - 1 : position)];
        return IsWhiteSpace(c)                                  ? Blank
               : IsIdeograph(c)                                 ? Ideograph
               : c < 0x80 && std::ispunct(int(c)) && c != U'\'' ? Punctuation
                                                                : Letter;
    };
    const int last = step < 0 ? 0 : int(text.size());
    while (from != last && kind(from) == Blank) from += step;
    if (from == last) return from;
    const Kind word = kind(from);
    do {
        from += step;
    } while (from != last && kind(from) == word && word != Ideograph);
    return from;
}

// Returns whether the caret can't stand before a character, because that belongs to the one before it: an accent, or a
// part of an emoji. The letters of a ligature such as "fi" don't.
bool IsAttached(const TextLayout& layout, size_t i) {
    if (layout.letters[i].glyph != ShapedLetter::none) return false;
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), layout.characters[i].code);
    return category < HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER ||
           category > HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER;
}

struct Extent {
    float left, width;
};
// Returns where a character is. The letters of a ligature share its width.
Extent ExtentOf(const TextLayout& layout, size_t i) {
    const auto isPart = [&](size_t k) { return layout.letters[k].glyph == ShapedLetter::none; };
    size_t first = i;
    while (first > 0 && isPart(first)) --first;
    int letters = 1, before = 0;
    for (size_t k = first + 1; k < layout.letters.size() && isPart(k); ++k) {
        if (IsAttached(layout, k)) continue;
        ++letters;
        before += k <= i;
    }
    const TextCharacter& whole = layout.characters[first];
    const float width = whole.width / float(letters);
    return {layout.Left(whole) + width * float(layout.letters[i].rightToLeft ? letters - 1 - before : before), width};
}

// Returns whether a line begins at its right end.
bool IsRightToLeft(const TextLayout& layout) {
    return !layout.characters.empty() && (layout.letters[0].rightToLeft || layout.characters[0].x > 0);
}

}  // namespace

void InputField::SetText(const std::string& text) {
    std::u32string characters = ToUtf32(text);
    if (characterLimit > 0 && characters.size() > size_t(characterLimit)) characters.resize(size_t(characterLimit));
    if (ToUtf8(characters) == text_) return;
    characters_ = std::move(characters);
    caret_ = anchor_ = std::min(caret_, int(characters_.size()));
    Changed();
}

void InputField::SetCaretPosition(int position) {
    MoveCaret(position, false);
}
void InputField::SelectAll() {
    anchor_ = 0;
    caret_ = int(characters_.size());
    Show();
}

void InputField::Changed() {
    text_ = ToUtf8(characters_);
    Show();
    onValueChanged.Fire(text());
}

// ---- focus

void InputField::ActivateInputField() {
    if (focused_ || !IsInteractable() || !activeAndEnabled()) return;
    Select();
    // The previous field may have selected itself again when it was deselected, for instance because its text is
    // invalid.
    if (EventSystem* events = EventSystem::current(); events && events->selected() != &sceneObject()) return;
    focused_ = true;
    before_ = characters_;
    activationFrame_ = Time::frameCount();
    blinkStart_ = Time::exactUnscaledTime();
    SelectAll();  // also reports where the field is, which phones want to know before they open the keyboard
    Input::StartTyping();
}

void InputField::DeactivateInputField() {
    if (!std::exchange(focused_, false)) return;
    StopComposing();
    anchor_ = caret_;
    firstShown_ = 0;
    Show();
    // Deselects the field, which would otherwise still receive keys that are meant for the game.
    if (EventSystem* events = EventSystem::current(); events && events->selected() == &sceneObject())
        events->SetSelected(nullptr);
    onEndEdit.Fire(text());
}

// Ends typing. The input method discards what it was composing, but the user has seen that as a part of the text.
void InputField::StopComposing() {
    Input::StopTyping();
    if (const std::u32string composed = std::exchange(composing_, {}); !composed.empty())
        Replace(selectionStart(), selectionEnd(), composed);
}

void InputField::OnPointerDown(PointerEventData& event) {
    const bool wasFocused = focused_;
    Selectable::OnPointerDown(event);
    if (wasFocused && !composing_.empty()) {  // otherwise the composition would move with the caret
        StopComposing();
        if (focused_) Input::StartTyping();
    }
    if (wasFocused && focused_) MoveCaretTo(event, false);
}
void InputField::OnPointerClick(PointerEventData& event) {
    if (event.pointerId == PointerEventData::mouseRight) return;
    // the user may have closed the on-screen keyboard while the field kept the focus
    if (focused_) Input::StartTyping();
    // a drag, which may follow a click quickly, has selected text already
    if (focused_ && event.clickCount == 2 && !event.dragging) SelectWordAt(event);
    ActivateInputField();
}
// Selects the word before the pointer if the pointer is on a space or behind the text.
void InputField::SelectWordAt(const PointerEventData& event) {
    const int end = std::min(CharacterAt(event, 1).position + 1, int(characters_.size()));
    anchor_ = NextWordEdge(characters_, end, -1);
    MoveCaret(NextWordEdge(characters_, anchor_, 1), true);
}
void InputField::OnDrag(PointerEventData& event) {
    if (focused_) MoveCaretTo(event, true);
}
void InputField::OnDeselect() {
    Selectable::OnDeselect();
    DeactivateInputField();
}

void InputField::OnEnable() {
    Selectable::OnEnable();
    characters_ = ToUtf32(text_);  // `text_` may come from a template, or from the field that was copied
    Show();
}
void InputField::OnDisable() {
    DeactivateInputField();
    Selectable::OnDisable();
}

void InputField::OnDestroy() {
    // the text component stays, and another field may use it without these marks
    if (marks_) Destroy(marks_->sceneObject());
}

// ---- editing the text

void InputField::MoveCaret(int position, bool selecting, bool atNext) {
    caret_ = std::clamp(position, 0, int(characters_.size()));
    caretIsAtNext_ = atNext;
    if (!selecting) anchor_ = caret_;
    blinkStart_ = Time::exactUnscaledTime();
    Show();
}

void InputField::MoveCaretTo(const PointerEventData& event, bool selecting) {
    const Place place = CharacterAt(event);
    MoveCaret(place.position, selecting, place.atNext);
}

void InputField::Replace(int start, int end, std::u32string_view with) {
    std::u32string added;  // one line, without control characters
    bool isNextLine = false;
    for (char32_t c : with) {
        if (c == '\n') isNextLine = !added.empty();
        if (c < 0x20 || c == 0x7F) continue;
        if (std::exchange(isNextLine, false)) added += ' ';
        added += c;
    }
    if (characterLimit > 0)
        added.resize(
            std::min(added.size(), size_t(std::max(0, characterLimit - int(characters_.size()) + end - start))));
    if (start == end && added.empty()) return;
    characters_.replace(size_t(start), size_t(end - start), added);
    caret_ = anchor_ = start + int(added.size());
    caretIsAtNext_ = false;
    blinkStart_ = Time::exactUnscaledTime();
    Changed();
}

void InputField::TakeKey(const KeyEvent& key) {
    const bool selecting = key.shift;
    const int start = selectionStart(), end = selectionEnd(), length = int(characters_.size());
    const bool selected = start != end;
    const int before = key.control ? NextWordEdge(characters_, caret_, -1) : std::max(0, caret_ - 1),
              after = key.control ? NextWordEdge(characters_, caret_, 1) : std::min(length, caret_ + 1);
    AnyText* display = Display();
    const bool isForward = (key.code == KeyCode::RightArrow) != (display && IsRightToLeft(display->layout()));
    // Accents stay with their letter: the caret doesn't stop before them, and Delete removes them, too.
    const auto beyondAccents = [&](int position, int step) {
        TextLayout all;
        if (display) display->Measure(text_, all);
        while (position > 0 && size_t(position) < all.letters.size() && IsAttached(all, size_t(position)))
            position += step;
        return position;
    };
    switch (key.code) {
        case KeyCode::Backspace:
            return Replace(selected ? start : before, end, {});
        case KeyCode::Delete:
            return Replace(start, selected ? end : beyondAccents(after, 1), {});
        case KeyCode::LeftArrow:
        case KeyCode::RightArrow:
            if (selected && !selecting) return MoveCaret(isForward ? end : start, false);
            return MoveCaret(isForward ? beyondAccents(after, 1) : beyondAccents(before, -1), selecting, !isForward);
        case KeyCode::Home:
            return MoveCaret(0, selecting);
        case KeyCode::End:
            return MoveCaret(length, selecting);
        case KeyCode::Return:
        case KeyCode::KeypadEnter:
            return Submit();
        case KeyCode::Escape:
            if (characters_ != before_) {
                characters_ = before_;
                caret_ = anchor_ = std::min(caret_, int(characters_.size()));
                Changed();
            }
            return DeactivateInputField();
        default:
            break;
    }
    if (!key.control) return;
    if (key.code == KeyCode::A) return SelectAll();
    if (key.code == KeyCode::V) {
        const std::string& copied = DeviceInfo::ReadClipboard();
        if (!copied.empty()) Replace(start, end, ToUtf32(copied));
        return;
    }
    if ((key.code == KeyCode::C || key.code == KeyCode::X) && selected)
        DeviceInfo::SetClipboard(ToUtf8(std::u32string_view(characters_).substr(size_t(start), size_t(end - start))));
    if (key.code == KeyCode::X) Replace(start, end, {});
}

void InputField::Submit() {
    const Ref<InputField> self = this;
    DeactivateInputField();
    if (self) onSubmit.Fire(text());
}

// Handles keys and typed text in the order in which they arrived, also if a slow frame has several of them.
void InputField::Update() {
    // The key that activated the field isn't meant for the text.
    if (!focused_ || activationFrame_ == Time::frameCount()) return;
    const bool wasComposing = !composing_.empty();
    composing_ = ToUtf32(Input::composition());
    const std::string typed = Input::typedText();
    size_t written = 0;
    const auto write = [&](size_t until) {
        if (written == until) return;
        Replace(selectionStart(), selectionEnd(), ToUtf32(std::string_view(typed).substr(written, until - written)));
        written = until;
    };
    // An input method uses the keys itself, including the one that ends its composition.
    for (size_t i = 0; focused_ && !wasComposing && composing_.empty() && i < Input::keys().size(); ++i) {
        const KeyEvent key = Input::keys()[i];
        if (!key.down) continue;
        write(key.typedBefore);
        if (focused_) TakeKey(key);
    }
    if (focused_) write(typed.size());
    if (wasComposing || !composing_.empty()) return Show();
    if (focused_) ShowMarks();
}

// ---- displaying the text, the caret and the selection

InputField::Draft InputField::ShownNow() const {
    Draft draft{characters_, caret_, selectionStart(), selectionEnd()};
    if (composing_.empty()) return draft;
    draft.text.replace(size_t(draft.start), size_t(draft.end - draft.start), composing_);
    draft.caret = draft.end = draft.start + int(composing_.size());
    return draft;
}

void InputField::Show() {
    parts_.AreOthers(textComponent, placeholder);
    AnyText* display = Display();
    if (!display) return;
    display->SetRichText(false);  // tags are shown as they are typed
    const Draft draft = ShownNow();
    const std::u32string& text = draft.text;
    if (placeholder) placeholder->SetEnabled(text.empty());
    // Shows as much of the text as fits, including the caret.
    TextLayout all;
    display->Measure(ToUtf8(text), all);
    const float room = textComponent->rectTransform().size().x;
    firstShown_ = focused_ ? std::min(firstShown_, draft.caret) : 0;
    std::vector<float> widths{0};  // of the text before each character, which isn't always at its left
    for (const TextCharacter& each : all.characters) widths.push_back(widths.back() + each.width);
    auto at = [&](int i) { return widths[std::min(size_t(i), all.characters.size())]; };
    // after text was deleted, there may be room for characters that were scrolled out
    while (firstShown_ > 0 && all.width() - at(firstShown_ - 1) <= room) --firstShown_;
    while (firstShown_ < draft.caret && at(draft.caret) - at(firstShown_) > room) ++firstShown_;
    size_t end = size_t(firstShown_);
    while (end < text.size() && at(int(end) + 1) - at(firstShown_) <= room) ++end;
    const auto show = [&] {
        std::u32string shown = text.substr(size_t(firstShown_), end - size_t(firstShown_));
        display->SetText(ToUtf8(shown));
        firstLaidOut_ = firstShown_;
        if (firstShown_ == 0 || IsRightToLeft(display->layout()) == IsRightToLeft(all)) return;
        // The line would turn around, since its first words have decided its direction. An invisible mark does so instead,
        // in the place of the last character that was scrolled out.
        display->SetText(ToUtf8(shown.insert(0, 1, IsRightToLeft(all) ? U'\u200F' : U'\u200E')));
        --firstLaidOut_;
    };
    // Arabic letters may get wider when their neighbours are scrolled out.
    for (show(); end > size_t(firstShown_) && display->layout().naturalWidth() > room + 0.001f; show()) {
        if (end > size_t(draft.caret))
            --end;
        else
            ++firstShown_;
    }
    ShowMarks();
}

void InputField::ShowMarks() {
    AnyText* display = Display();
    if (!focused_ || !display) {
        if (marks_) {
            marks_->SetEnabled(false);
            marks_->caret = {};  // so that the field reports its place when it gets the focus again
        }
        return;
    }
    const RectTransform& text = textComponent->rectTransform();
    if (!marks_) {
        marks_ = &SceneObject::Create("Caret", text.parent()).AddComponent<InputMarks>();
        marks_->raycastTarget = false;
        marks_->transform().SetSiblingIndex(text.siblingIndex());  // directly behind the text
    }
    marks_->SetEnabled(true);
    marks_->rectTransform().LieOn(text);
    const TextLayout& layout = display->layout();
    Rect area = textComponent->rectTransform().rect();
    // the caret and the selection are as high as the line of text, and at the same vertical position
    if (!layout.lines.empty()) {
        const float height = std::min(area.height, layout.lines[0].ascent + layout.lines[0].descent);
        area.y += (area.height - height) * (1 - AlignmentOn(display->alignment(), 1));
        area.height = height;
    }
    const size_t count = layout.characters.size();
    auto shown = [&](int character) { return size_t(std::clamp(character - firstLaidOut_, 0, int(count))); };
    const bool lit = std::fmod(Time::exactUnscaledTime() - blinkStart_, 1.0) < 0.5;
    const Draft draft = ShownNow();
    float x = layout.lines.empty() ? 0 : layout.lines[0].x;
    if (count > 0) {
        const size_t next = shown(draft.caret);
        const bool atNext = next == 0 || (next < count && caretIsAtNext_ && composing_.empty());
        const size_t beside = atNext ? next : next - 1;
        const auto [left, width] = ExtentOf(layout, beside);
        x = layout.letters[beside].rightToLeft == atNext ? left + width : left;
    }
    float start = area.width, end = 0;
    for (size_t i = shown(draft.start); i < shown(draft.end); ++i) {
        const auto [left, width] = ExtentOf(layout, i);
        start = std::min(start, left);
        end = std::max(end, left + width);
    }
    const Rect caret{area.x + x, area.y, lit ? 2.0f : 0.0f, area.height},
        selection{area.x + start, area.y, std::max(0.0f, end - start), area.height};
    if (std::memcmp(&caret, &marks_->caret, sizeof caret) == 0 &&
        std::memcmp(&selection, &marks_->selection, sizeof selection) == 0)
        return;
    marks_->caret = caret;
    marks_->selection = selection;
    const Camera* camera = marks_->canvas() ? marks_->canvas()->camera() : nullptr;
    const Vec2 low = ScreenPlace::Of(marks_->transform().TransformPoint({caret.x, caret.y, 0}), camera),
               high = ScreenPlace::Of(marks_->transform().TransformPoint({caret.x, caret.yMax(), 0}), camera);
    Input::SetTypingPlace(Rect::MinMax(low.x, low.y, high.x + 1, high.y));
    marks_->caretColor = caretColor;
    marks_->selectionColor = selectionColor;
    marks_->SetVerticesDirty();
}

InputField::Place InputField::CharacterAt(const PointerEventData& event, float share) {
    AnyText* display = Display();
    const std::optional<Vec2> at =
        display ? ScreenPlace::ToLocal(textComponent->rectTransform(), event.position, event.pressCamera.get())
                : std::nullopt;
    if (!at) return {caret_, caretIsAtNext_};
    const TextLayout& layout = display->layout();
    const float x = at->x - textComponent->rectTransform().rect().x;
    const size_t count = layout.characters.size();
    if (count == 0) return {firstLaidOut_};
    const float fromLeft = x - layout.lines[0].x;
    if (fromLeft < 0 || fromLeft > layout.lines[0].width)  // beside the text
        return {firstLaidOut_ + ((fromLeft < 0) == IsRightToLeft(layout) ? int(count) : 0)};
    const auto distance = [&](size_t i) {
        const auto [left, width] = ExtentOf(layout, i);
        return std::max(left - x, x - left - width);
    };
    size_t i = 0;
    for (size_t each = 1; each < count; ++each)
        if (distance(each) < distance(i)) i = each;
    const auto [left, width] = ExtentOf(layout, i);
    const float behind = layout.letters[i].rightToLeft ? left + width - x : x - left;
    if (behind <= width * share) return {firstLaidOut_ + int(i), true};
    do ++i;
    while (i < count && IsAttached(layout, i));
    return {firstLaidOut_ + int(i)};
}

void InputMarks::OnPopulateMesh(VertexHelper& mesh) {
    mesh.Clear();
    if (selection.width > 0) mesh.AddQuad(selection, {0, 0, 1, 1}, selectionColor.bytes());
    if (caret.width > 0) mesh.AddQuad(caret, {0, 0, 1, 1}, caretColor.bytes());
}

}  // namespace engine
