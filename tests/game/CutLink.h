#pragma once
#include "service/ServiceLink.h"

namespace vobrk {

// A way to the service that a test can cut.
class CutLink : public ServiceLink {
public:
    using ServiceLink::ServiceLink;
    static inline bool isCut = false;

    void Open(const std::string& address) override {
        if (!isCut) ServiceLink::Open(address);
    }
    std::optional<std::vector<uint8_t>> Receive() override {
        if (isCut) Close();
        return ServiceLink::Receive();
    }
};

}  // namespace vobrk
