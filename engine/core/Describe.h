// Lets a class description name up to 512 members, by replacing the macro loop of Boost.Describe, which ends at 52. The
// preprocessor rescans the new loop 64 times and expands eight names each time.
#pragma once

#include <boost/describe.hpp>

#define ENGINE_SCAN(...) ENGINE_SCAN_3(ENGINE_SCAN_3(ENGINE_SCAN_3(ENGINE_SCAN_3(__VA_ARGS__))))
#define ENGINE_SCAN_3(...) ENGINE_SCAN_2(ENGINE_SCAN_2(ENGINE_SCAN_2(ENGINE_SCAN_2(__VA_ARGS__))))
#define ENGINE_SCAN_2(...) ENGINE_SCAN_1(ENGINE_SCAN_1(ENGINE_SCAN_1(ENGINE_SCAN_1(__VA_ARGS__))))
#define ENGINE_SCAN_1(...) __VA_ARGS__

#define ENGINE_EACH_1(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_2(F, a, __VA_ARGS__))
#define ENGINE_EACH_2(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_3(F, a, __VA_ARGS__))
#define ENGINE_EACH_3(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_4(F, a, __VA_ARGS__))
#define ENGINE_EACH_4(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_5(F, a, __VA_ARGS__))
#define ENGINE_EACH_5(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_6(F, a, __VA_ARGS__))
#define ENGINE_EACH_6(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_7(F, a, __VA_ARGS__))
#define ENGINE_EACH_7(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_8(F, a, __VA_ARGS__))
#define ENGINE_EACH_8(F, a, x, ...) \
    BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_NOTHING()()(F, a, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_1
#define ENGINE_NOTHING()

#undef BOOST_DESCRIBE_PP_FOR_EACH
#define BOOST_DESCRIBE_PP_FOR_EACH(F, a, ...) __VA_OPT__(ENGINE_SCAN(ENGINE_EACH_1(F, a, __VA_ARGS__)))
