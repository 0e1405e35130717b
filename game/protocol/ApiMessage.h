#pragma once
#include <string>

namespace vobrk {

// What the server's return codes mean; every reply starts with one.
class ApiMessage {
public:
    static constexpr int Success = 2001;

    // For a code that is not listed, the localisation term of its text.
    static std::string apiMessage(int key);
};

}  // namespace vobrk
