// Small records that configuration assets store as JSON, and arrays of records that are converted to maps by id.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"

namespace client {

enum class OpCode { any = 0, band = 1, nband = 2, lshift = 3, rshift = 4, eq = 5, neq = 6, gt = 7, ls = 8 };
BOOST_DESCRIBE_ENUM(OpCode, any, band, nband, lshift, rshift, eq, neq, gt, ls)

// A test of a number. Example: with `opCode` 1 (`band`) and `intVal` 6, it is true if the number has at least one of
// the bits of 6.
struct NumberOperation {
    std::optional<int32_t> intVal;
    std::optional<uint32_t> uintVal;
    int32_t opCode = 0;
    int32_t opValue = 0;    // number of bits to shift by
    int32_t intRet = 0;     // value for the caller to use if the test is true
    bool evalNext = false;  // whether the caller continues with the next test after a match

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

// A JSON object with an array "dataArray" of records, each with an id.
template <class K, class V>
struct KilnJsonDictionaryArray {
    std::vector<V> dataArray;

    // Moves the records out of the array into a map by id, in their order. Throws DuplicateKey if an id occurs twice.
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
