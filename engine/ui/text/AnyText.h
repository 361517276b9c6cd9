// The common interface of both kinds of text, for code that works with either.
#pragma once

#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/TextLayout.h"

namespace engine {

class AnyText {
public:
    virtual std::string text() const = 0;
    virtual void SetText(const std::string& text) = 0;
    virtual TextAnchor alignment() const = 0;
    virtual const TextLayout& layout() = 0;  // returns the layout for the present rectangle
    // Lays out another text in the same font and size, in one line.
    virtual void Measure(const std::string& text, TextLayout& layout) = 0;
    virtual void SetRichText(bool rich) = 0;

protected:
    ~AnyText() = default;
    virtual void TextChanged() = 0;    // called when the text must be measured again
    virtual void PlacesChanged() = 0;  // called when only the positions of the characters have changed

    template <class T>
    void SetMeasured(T& field, const T& value) {
        if (field == value) return;
        field = value;
        TextChanged();
    }
    template <class T>
    void SetPlaced(T& field, const T& value) {
        if (field == value) return;
        field = value;
        PlacesChanged();
    }
};

}  // namespace engine
