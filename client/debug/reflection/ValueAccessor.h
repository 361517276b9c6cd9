// Finds a value of a live object anew at each access, since the object may have been destroyed.
//
//     ValueAccessorPtr speed = ValueAccessorFactory::CreateField(orbit, "orbit", *type.FindField("speed"));
//     if (Living value = speed->Find()) ... *value.type, value.at ...
#pragma once

#include "client/Common.h"
#include "engine/core/Type.h"

namespace client::ReflectionDebugger {

struct Living {
    const Type* type = nullptr;
    void* at = nullptr;
    explicit operator bool() const { return at != nullptr; }

    // Returns the object that a reference, pointer or optional leads to, with its dynamic type. Returns other values as
    // they are.
    Living Target() const;
    std::string Text() const;
};

class IValueAccessor {
public:
    virtual ~IValueAccessor() = default;
    virtual Living Find() = 0;  // returns the current value; empty if it no longer exists
    // Converts text typed by a user. Throws if the value can't be written.
    virtual void SetValue(const std::string& text);
};
using ValueAccessorPtr = std::shared_ptr<IValueAccessor>;

struct ValueAccessorFactory {
    static ValueAccessorPtr Create(std::string text);  // accesses a copy of the text; read-only
    static ValueAccessorPtr Create(Object* object);    // accesses the object through a weak reference; read-only
    static ValueAccessorPtr Create(Variant value);     // accesses a copy of the value; read-only
    static ValueAccessorPtr CreateField(ValueAccessorPtr owner, std::string ownerName, const Field& field);
    static ValueAccessorPtr CreateElement(ValueAccessorPtr container, size_t index);
    // Accesses an entry of a dictionary. `key` is given as text, whatever its type.
    static ValueAccessorPtr CreateEntry(ValueAccessorPtr container, std::string key);
    static ValueAccessorPtr CreateKey(const Type& type, const void* key);
};

// Converts typed text to a value. A number or boolean must match its type exactly; otherwise an error with the type's
// name is thrown. Text for other types is read as JSON.
void Convert(const Type& type, const std::string& text, void* value);
Variant Convert(const Type& type, const std::string& text);

}  // namespace client::ReflectionDebugger
