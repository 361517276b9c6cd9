// How one value of a living object is found again, each time anew: what it belonged to may be gone.
//
//     ValueAccessorPtr speed = MakeFieldAccessor(orbit, *type.FindField("speed"));
//     if (Living value = speed->Find()) ... *value.type, value.at ...
#pragma once

#include "client/Common.h"
#include "engine/core/Type.h"

namespace client::ReflectionDebugger {

struct Living {
    const Type* type = nullptr;
    void* at = nullptr;
    explicit operator bool() const { return at != nullptr; }

    // What a reference, a pointer or an optional leads to, as its own class; itself for all others.
    Living Target() const;
    std::string Text() const;
};

class IValueAccessor {
public:
    virtual ~IValueAccessor() = default;
    virtual Living Find() = 0;  // none when it isn't there any more
    // From what somebody has typed. Throws where nothing can be written.
    virtual void SetValue(const std::string& text);
};
using ValueAccessorPtr = std::shared_ptr<IValueAccessor>;

struct ValueAccessorFactory {
    static ValueAccessorPtr Create(std::string text);  // nothing but a text
    static ValueAccessorPtr Create(Object* object);    // held weakly, read only
    static ValueAccessorPtr Create(Variant value);     // read only
    static ValueAccessorPtr CreateField(ValueAccessorPtr owner, std::string ownerName, const Field& field);
    static ValueAccessorPtr CreateElement(ValueAccessorPtr container, size_t index);
    // By the key's text.
    static ValueAccessorPtr CreateEntry(ValueAccessorPtr container, std::string key);
    static ValueAccessorPtr CreateKey(const Type& type, const void* key);
};

// Typed text as a value: numbers and bools strictly (else the type's name is thrown), the rest as JSON.
void Convert(const Type& type, const std::string& text, void* value);
Variant Convert(const Type& type, const std::string& text);

}  // namespace client::ReflectionDebugger
