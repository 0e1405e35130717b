#pragma once
#include "service/ServiceLink.h"

namespace vobrk {

// A way to the service that a test can cut or hold up, or on which everything that one end says gets lost.
class CutLink : public ServiceLink {
public:
    using ServiceLink::ServiceLink;
    static inline bool isCut = false, isDeaf = false, isMute = false, isHeldUp = false;

    void Open(const std::string& address) override {
        if (!isCut) ServiceLink::Open(address);
    }
    void Send(const std::vector<uint8_t>& packet, How how) override {
        if (!isMute) ServiceLink::Send(packet, how);
    }
    std::optional<std::vector<uint8_t>> Receive() override {
        if (isCut) Close();
        if (isHeldUp) return {};
        auto packet = ServiceLink::Receive();
        return isDeaf ? std::nullopt : packet;
    }
};

}  // namespace vobrk
