#pragma once
#include "game/protocol/Message.h"

// General-purpose messages under codes of their own, kept free for later use.
namespace vobrk {

// When it comes alone, it answers the raising of several cards at once: their ids, and the levels that they
// have now.
MESSAGE(Room_ForKelvo, 96, {
    int type;  // chosen by whoever uses the message; for cards the return code
    Ints intArray;
    Strings strArray;
    Bytes byteArray;
});

MESSAGE(C2S_ForKelvo, 97, {
    String uid;
    Room_ForKelvo data;
});

MESSAGE(S2C_ForKelvo, 98, {
    int16_t rtCode;
    Room_ForKelvo data;
});

MESSAGE(C2S_ForKelvo_1, 455, {
    String uid;
    int type;
    Ints intArray;
    Strings strArray;
    String str;
});

MESSAGE(S2C_ForKelvo_1, 456, {
    int16_t rtCode;
    int type;
    Ints intArray;
    Strings strArray;
    String str;
});

MESSAGE(C2S_ForKelvo_2, 457, {
    String uid;
    int type;
    Ints intArray;
    Strings strArray;
    String str;
});

MESSAGE(S2C_ForKelvo_2, 458, {
    int16_t rtCode;
    int type;
    Ints intArray;
    Strings strArray;
    String str;
});

MESSAGE(C2S_ForKelvo_3, 459, {
    String uid;
    int type;
    Ints intArray;
    Strings strArray;
    String str;
});

MESSAGE(S2C_ForKelvo_3, 460, {
    int16_t rtCode;
    int type;
    Ints intArray;
    Strings strArray;
    String str;
});

}  // namespace vobrk
