// Game rules that are called by name. The C++ client defines the defaults at start-up; scripts replace them by
// definitions of the same or a higher version.
//
//     rules.DefineFunction<bool>("eval_hide", 0, [](Creature* c) { return c->isFriendly(); });
//     auto hide = rules.GetEvalFunction<bool>("eval_hide");   // the current definition; returns false if there is none
//     rules.GetEvalFunctionObject<bool>("eval_hide", entry);       // entry->callback is updated by later definitions
//
// The first definition of a name fixes its result type; any other type throws WrongType. Main thread only.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/OrderedMap.h"

namespace client {

namespace detail {
void LogMissingEval(const std::type_info& type, const std::string& name);
[[noreturn]] void ThrowEvalType(const std::type_info& type, const std::string& name);
}  // namespace detail

template <class T>
class EvalFunctionGeneric {
    struct Entry {
        virtual ~Entry() = default;
        int version = 0;
    };

public:
    template <class R>
    using Function = std::function<R(T)>;

    template <class R>
    struct EvalFunctionObject : Entry {
        Function<R> callback;
    };

    // Defines a rule, unless it already has a higher version. Returns the version that is in force afterwards.
    template <class R>
    int DefineFunction(const std::string& name, int ver, std::type_identity_t<Function<R>> condition) {
        std::shared_ptr<Entry>& entry = m_EvalFunctions[name];
        if (!entry)
            entry = std::make_shared<EvalFunctionObject<R>>();
        else if (!dynamic_cast<EvalFunctionObject<R>*>(entry.get()))
            detail::ThrowEvalType(typeid(R), name);
        else if (entry->version > ver)
            return entry->version;
        static_cast<EvalFunctionObject<R>&>(*entry).callback = std::move(condition);
        return entry->version = ver;
    }

    // Finds a rule by name and returns whether it is defined. `ret` is null if the rule has another result type than R.
    template <class R>
    bool GetEvalFunctionObject(const std::string& name, std::shared_ptr<EvalFunctionObject<R>>& ret) const {
        const std::shared_ptr<Entry>* entry = m_EvalFunctions.Find(name);
        ret = entry ? std::dynamic_pointer_cast<EvalFunctionObject<R>>(*entry) : nullptr;
        if (!entry) detail::LogMissingEval(typeid(R), name);
        return entry;
    }

    template <class R>
    Function<R> GetEvalFunction(const std::string& name) const {
        Function<R> found = TryGetEvalFunction<R>(name);
        return found ? found : Function<R>(Nothing<R>);
    }

    template <class R>
    Function<R> TryGetEvalFunction(const std::string& name) const {
        std::shared_ptr<EvalFunctionObject<R>> entry;
        if (!GetEvalFunctionObject(name, entry)) return nullptr;
        if (!entry) detail::ThrowEvalType(typeid(R), name);
        return entry->callback;
    }

private:
    template <class R>
    static R Nothing(T) {
        return R();
    }

    OrderedMap<std::string, std::shared_ptr<Entry>> m_EvalFunctions;
};

// The current value of a variable. It is modified in place, so that code which keeps this entry always reads the
// current value.
template <class T>
struct EvalFunctionGenericVariableValue {
    int version = 0;
    T dataValue{};
};

// Variables that rules read. Like rules, they are only replaced by definitions of the same or a higher version.
template <class T>
class EvalFunctionGenericVariable : public Singleton<EvalFunctionGenericVariable<T>> {
public:
    using Value = EvalFunctionGenericVariableValue<T>;

    int Define(const std::string& name, int ver, T dataValue) {
        std::shared_ptr<Value>& entry = m_EvalDataValues[name];
        if (!entry)
            entry = std::make_shared<Value>();
        else if (entry->version > ver)
            return entry->version;
        entry->dataValue = std::move(dataValue);
        return entry->version = ver;
    }

    bool GetEvalVariableValue(const std::string& name, std::shared_ptr<Value>& ret) const {
        const std::shared_ptr<Value>* entry = m_EvalDataValues.Find(name);
        ret = entry ? *entry : nullptr;
        if (!entry) detail::LogMissingEval(typeid(Value), name);
        return entry;
    }

private:
    OrderedMap<std::string, std::shared_ptr<Value>> m_EvalDataValues;
};

using EvalFunctionGenericVariableInt = EvalFunctionGenericVariable<int>;
using EvalFunctionGenericVariableIntArray = EvalFunctionGenericVariable<std::vector<int>>;

// Numbered lists that scripts define and rules read, such as the types of monsters that a rule applies to. Each element
// type has its own numbers. A new definition replaces the previous one. The getters throw if the number is unknown.
class EvalFunctionGlobalVariable : public Singleton<EvalFunctionGlobalVariable> {
public:
    // Removes all arrays. Must be called before the first definition.
    void InitGlobalVariableCount(int count);

    void DefineGlobalVariable(int id, std::vector<int> val) { Define(m_GlobalInt32Array, id, std::move(val)); }
    void DefineGlobalVariable(int id, std::vector<double> val) { Define(m_GlobalDoubleArray, id, std::move(val)); }
    void DefineGlobalVariable(int id, std::vector<std::string> val) { Define(m_GlobalStringArray, id, std::move(val)); }
    void DefineGlobalVariable(int id, std::vector<int64_t> val) { Define(m_GlobalInt64Array, id, std::move(val)); }

    const std::vector<int>& GetGlobalInt32Array(int id) const { return Get(m_GlobalInt32Array, id); }
    const std::vector<double>& GetGlobalDoubleArray(int id) const { return Get(m_GlobalDoubleArray, id); }
    const std::vector<std::string>& GetGlobalStringArray(int id) const { return Get(m_GlobalStringArray, id); }
    const std::vector<int64_t>& GetGlobalIntArray(int id) const { return Get(m_GlobalInt64Array, id); }

    bool IsGlobalArrayContains(int id, int val) const;
    bool IsGlobalArrayContains(int id, int64_t val) const;
    bool IsGlobalArrayContains(int id, const std::string& val) const;

private:
    template <class E>
    using Table = std::unordered_map<int, std::vector<E>>;

    void CheckReady() const;
    [[noreturn]] static void ThrowUnknown(int id);
    template <class E>
    void Define(Table<E>& table, int id, std::vector<E> val) {
        CheckReady();
        table[id] = std::move(val);
    }
    template <class E>
    const std::vector<E>& Get(const Table<E>& table, int id) const {
        CheckReady();
        auto found = table.find(id);
        if (found == table.end()) ThrowUnknown(id);
        return found->second;
    }

    bool ready_ = false;
    Table<int> m_GlobalInt32Array;
    Table<double> m_GlobalDoubleArray;
    Table<std::string> m_GlobalStringArray;
    Table<int64_t> m_GlobalInt64Array;
};

// A map that computes missing values on first access and stores them.
template <class K, class V>
class EvalDictionary : public OrderedMap<K, V> {
public:
    using EvalDelegate = std::function<V(const K&)>;
    EvalDelegate m_EvalCallback;

    static EvalDictionary Create(EvalDelegate callback) {
        EvalDictionary made;
        made.m_EvalCallback = std::move(callback);
        return made;
    }

    // Returns the value for a key. Without a callback, a missing key returns a default value and isn't stored.
    V Eval(const K& key) {
        if (V* known = this->Find(key)) return *known;
        if (!m_EvalCallback) return V();
        V value = m_EvalCallback(key);  // may call Eval recursively for other keys
        return (*this)[key] = std::move(value);
    }
    // Returns the key itself if there is no dictionary.
    static K Eval(EvalDictionary<K, K>* EvalDict, const K& key) { return EvalDict ? EvalDict->Eval(key) : key; }
};

}  // namespace client
