// Small records that configuration assets hold as JSON, and arrays of records that turn into maps by id.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"

namespace client {

enum class OpCode { any = 0, band = 1, nband = 2, lshift = 3, rshift = 4, eq = 5, neq = 6, gt = 7, ls = 8 };
BOOST_DESCRIBE_ENUM(OpCode, any, band, nband, lshift, rshift, eq, neq, gt, ls)

// A test of a number: `band` 1 with `intVal` 4 is true for all numbers that have bit 4.
struct NumberOperation {
    std::optional<int32_t> intVal;
    std::optional<uint32_t> uintVal;
    int32_t opCode = 0;
    int32_t opValue = 0;    // how far to shift
    int32_t intRet = 0;     // for whoever tests
    bool evalNext = false;  // go on testing after a match

    bool Eval(int32_t input) const;
    bool Eval(uint32_t input) const;

    BOOST_DESCRIBE_CLASS(NumberOperation, (), (intVal, uintVal, opCode, opValue, intRet, evalNext), (), ())
};

struct NumberStringOperation : NumberOperation {
    std::string strRet;
    BOOST_DESCRIBE_CLASS(NumberStringOperation, (NumberOperation), (strRet), (), ())
};

struct ChatBGConfig {
    float gapLeft = 0, gapRight = 0, gapTop = 0, gapBottom = 0;
};
BOOST_DESCRIBE_STRUCT(ChatBGConfig, (), (gapLeft, gapRight, gapTop, gapBottom))

struct DialogueBGConfig {
    float gapX = 0, gapY = 0, offsetX = 0;
};
BOOST_DESCRIBE_STRUCT(DialogueBGConfig, (), (gapX, gapY, offsetX))

// What JSON holds as an array "dataArray" of records with an id each.
template <class K, class V>
struct KilnJsonDictionaryArray {
    std::vector<V> dataArray;

    // The records by id, in their order; a repeated id throws DuplicateKey. The array is empty afterwards.
    OrderedMap<K, V> TakeDictionary() {
        OrderedMap<K, V> dictionary;
        for (V& record : std::exchange(dataArray, {})) {
            K id = record.id;
            dictionary.Add(std::move(id), std::move(record));
        }
        return dictionary;
    }

    BOOST_DESCRIBE_CLASS(KilnJsonDictionaryArray, (), (dataArray), (), ())
};

}  // namespace client
