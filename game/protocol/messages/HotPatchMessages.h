#pragma once
#include "game/protocol/Message.h"

// General-purpose messages under codes of their own, kept free for later use.
namespace vobrk {

// Also the answer to raising several cards at once: their ids, and the levels that they have now.
#define Room_ForKelvo_FIELDS(FIELD) \
    FIELD(int, type)                \
    FIELD(Ints, intArray)           \
    FIELD(Strings, strArray)        \
    FIELD(Bytes, byteArray)
MESSAGE(Room_ForKelvo, 96)

#define C2S_ForKelvo_FIELDS(FIELD) FIELD(String, uid) FIELD(Room_ForKelvo, data)
MESSAGE(C2S_ForKelvo, 97)

#define S2C_ForKelvo_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(Room_ForKelvo, data)
MESSAGE(S2C_ForKelvo, 98)

#define C2S_ForKelvo_1_FIELDS(FIELD) \
    FIELD(String, uid)               \
    FIELD(int, type)                 \
    FIELD(Ints, intArray)            \
    FIELD(Strings, strArray)         \
    FIELD(String, str)
MESSAGE(C2S_ForKelvo_1, 455)

#define S2C_ForKelvo_1_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)           \
    FIELD(int, type)                 \
    FIELD(Ints, intArray)            \
    FIELD(Strings, strArray)         \
    FIELD(String, str)
MESSAGE(S2C_ForKelvo_1, 456)

#define C2S_ForKelvo_2_FIELDS(FIELD) \
    FIELD(String, uid)               \
    FIELD(int, type)                 \
    FIELD(Ints, intArray)            \
    FIELD(Strings, strArray)         \
    FIELD(String, str)
MESSAGE(C2S_ForKelvo_2, 457)

#define S2C_ForKelvo_2_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)           \
    FIELD(int, type)                 \
    FIELD(Ints, intArray)            \
    FIELD(Strings, strArray)         \
    FIELD(String, str)
MESSAGE(S2C_ForKelvo_2, 458)

#define C2S_ForKelvo_3_FIELDS(FIELD) \
    FIELD(String, uid)               \
    FIELD(int, type)                 \
    FIELD(Ints, intArray)            \
    FIELD(Strings, strArray)         \
    FIELD(String, str)
MESSAGE(C2S_ForKelvo_3, 459)

#define S2C_ForKelvo_3_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)           \
    FIELD(int, type)                 \
    FIELD(Ints, intArray)            \
    FIELD(Strings, strArray)         \
    FIELD(String, str)
MESSAGE(S2C_ForKelvo_3, 460)

}  // namespace vobrk
