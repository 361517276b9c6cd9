#include "client/common/EvalFunction.h"

#include "client/common/BitFlag.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::ElementsAre;

TEST(EvalFunctionTest, OnlyEqualOrHigherVersionsReplaceAFunction) {
    EvalFunctionGeneric<int> rules;
    EXPECT_EQ(rules.DefineFunction<bool>("big", 5, [](int n) { return n > 10; }), 5);
    auto early = rules.GetEvalFunction<bool>("big");
    std::shared_ptr<EvalFunctionGeneric<int>::EvalFunctionObject<bool>> entry;
    ASSERT_TRUE(rules.GetEvalFunctionObject("big", entry));

    EXPECT_EQ(rules.DefineFunction<bool>("big", 3, [](int) { return false; }), 5) << "an older version must be ignored";
    EXPECT_TRUE(entry->callback(11));
    EXPECT_EQ(rules.DefineFunction<bool>("big", 5, [](int n) { return n > 20; }), 5);
    EXPECT_FALSE(entry->callback(11)) << "the shared entry must call the new function";
    EXPECT_TRUE(early(11)) << "a function obtained earlier must stay the old one";

    EXPECT_THROW(rules.DefineFunction<int>("big", 9, [](int n) { return n; }), WrongType);
    EXPECT_THROW(rules.GetEvalFunction<int>("big"), WrongType);
}

TEST(EvalFunctionTest, MissingFunctionsAreLogged) {
    TestWorld world;
    EvalFunctionGeneric<int> rules;
    EXPECT_FALSE(rules.GetEvalFunction<bool>("none")(5));
    EXPECT_FALSE(rules.TryGetEvalFunction<double>("none"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unable to find GetEvalFunctionObject bool none",
                                                    "unable to find GetEvalFunctionObject double none"));
}

TEST(EvalFunctionTest, VariablesAreUpdatedInPlace) {
    auto& table = EvalFunctionGenericVariableInt::Instance();
    std::shared_ptr<EvalFunctionGenericVariableValue<int>> value;
    table.Define("style", 1, 10);
    ASSERT_TRUE(table.GetEvalVariableValue("style", value));
    EXPECT_EQ(table.Define("style", 0, 20), 1);
    EXPECT_EQ(value->dataValue, 10);
    table.Define("style", 2, 30);
    EXPECT_EQ(value->dataValue, 30);
    EvalFunctionGenericVariableInt::Release();
}

TEST(EvalFunctionTest, GlobalArraysAreTypedAndMustBeAllocated) {
    EvalFunctionGlobalVariable arrays;
    EXPECT_THROW(arrays.DefineGlobalVariable(1, std::vector<int>{1}), InvalidOperation);
    arrays.InitGlobalVariableCount(8);
    arrays.DefineGlobalVariable(1, std::vector<int>{4, 5});
    arrays.DefineGlobalVariable(1, std::vector<std::string>{"a"});
    EXPECT_TRUE(arrays.IsGlobalArrayContains(1, 5));
    EXPECT_FALSE(arrays.IsGlobalArrayContains(1, "5"));
    EXPECT_THROW(arrays.IsGlobalArrayContains(1, int64_t{5}), KeyNotFound);
    arrays.InitGlobalVariableCount(8);
    EXPECT_THROW(arrays.GetGlobalInt32Array(1), KeyNotFound);
}

TEST(EvalFunctionTest, DictionaryEvaluatesEachKeyOnce) {
    int calls = 0;
    auto squares = EvalDictionary<int, int>::Create([&](int n) {
        ++calls;
        return n * n;
    });
    EXPECT_EQ(squares.Eval(7) + squares.Eval(7), 98);
    EXPECT_EQ(calls, 1);
    EvalDictionary<int, int> empty;
    EXPECT_EQ(empty.Eval(3), 0);
    EXPECT_FALSE(empty.Contains(3));
    EXPECT_EQ((EvalDictionary<int, int>::Eval(nullptr, 3)), 3);
}

TEST(BitFlagTest, BitFlagsSetAndTestBits) {
    BitFlag flags;
    flags.SetBit(32, true);
    flags.SetFlag(6, true);
    EXPECT_EQ(flags.flag, 7);
    EXPECT_TRUE(flags.GetBit(33) && flags.GetFlag(5) && !flags.GetFlag(9) && flags.GetAnyFlag(9));
    EXPECT_TRUE(flags.GetFlag(0) && !flags.GetAnyFlag(0));
    flags.SetFlag(-1, false);
    EXPECT_TRUE(flags.isFalse());

    BitFlag64 wide;
    wide.SetBit(40, true);
    wide.SetBit(31, true);
    EXPECT_EQ(wide.flag0.flag, INT32_MIN);
    EXPECT_TRUE(wide.GetBit(40) && wide.isTrue() && !wide.GetBit(8));
}

}  // namespace client
