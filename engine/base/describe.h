#pragma once
#include <boost/describe.hpp>

// Boost.Describe stops at 52 names in one description; our sounds, save keys and settings have more. This walks over the
// names eight at a time, and 64 times at most.

#undef BOOST_DESCRIBE_PP_FOR_EACH
#define BOOST_DESCRIBE_PP_FOR_EACH(F, a, ...) __VA_OPT__(DESCRIBE_RESCAN(DESCRIBE_8(F, a, __VA_ARGS__)))

#define DESCRIBE_8(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_7(F, a, __VA_ARGS__))
#define DESCRIBE_7(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_6(F, a, __VA_ARGS__))
#define DESCRIBE_6(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_5(F, a, __VA_ARGS__))
#define DESCRIBE_5(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_4(F, a, __VA_ARGS__))
#define DESCRIBE_4(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_3(F, a, __VA_ARGS__))
#define DESCRIBE_3(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_2(F, a, __VA_ARGS__))
#define DESCRIBE_2(F, a, x, ...) BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_1(F, a, __VA_ARGS__))
#define DESCRIBE_1(F, a, x, ...) \
  BOOST_DESCRIBE_PP_CALL(F, a, x) __VA_OPT__(DESCRIBE_AGAIN DESCRIBE_PARENTHESES (F, a, __VA_ARGS__))
#define DESCRIBE_AGAIN() DESCRIBE_8        // a macro can't call itself, but the next scan finds it
#define DESCRIBE_PARENTHESES ()

#define DESCRIBE_RESCAN(...) DESCRIBE_SCAN_16(DESCRIBE_SCAN_16(DESCRIBE_SCAN_16(DESCRIBE_SCAN_16(__VA_ARGS__))))
#define DESCRIBE_SCAN_16(...) DESCRIBE_SCAN_4(DESCRIBE_SCAN_4(DESCRIBE_SCAN_4(DESCRIBE_SCAN_4(__VA_ARGS__))))
#define DESCRIBE_SCAN_4(...) DESCRIBE_SCAN(DESCRIBE_SCAN(DESCRIBE_SCAN(DESCRIBE_SCAN(__VA_ARGS__))))
#define DESCRIBE_SCAN(...) __VA_ARGS__
