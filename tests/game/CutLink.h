#pragma once
#include "service/ServiceLink.h"

namespace vobrk {

// A way to the service that a test can cut, or on which the service's answers get lost.
class CutLink : public ServiceLink {
public:
    using ServiceLink::ServiceLink;
    static inline bool isCut = false, isDeaf = false;

    void Open(const std::string& address) override {
        if (!isCut) ServiceLink::Open(address);
    }
    std::optional<std::vector<uint8_t>> Receive() override {
        if (isCut) Close();
        auto packet = ServiceLink::Receive();
        return isDeaf ? std::nullopt : packet;
    }
};

}  // namespace vobrk
