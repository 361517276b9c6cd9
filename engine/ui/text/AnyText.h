// What both kinds of text have in common, for who writes into whichever is there.
#pragma once

#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/TextLayout.h"

namespace engine {

class AnyText {
public:
    virtual std::string text() const = 0;
    virtual void SetText(const std::string& text) = 0;
    virtual TextAnchor alignment() const = 0;
    virtual const TextLayout& layout() = 0;  // in its present rectangle
    // Another text in the same letters, in one line.
    virtual void Measure(const std::string& text, TextLayout& layout) = 0;
    virtual void SetRichText(bool rich) = 0;

protected:
    ~AnyText() = default;
    virtual void TextChanged() = 0;    // everything has to be measured
    virtual void PlacesChanged() = 0;  // only where it stands is another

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
