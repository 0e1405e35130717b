#include "service/ServiceLink.h"

#include <utility>

namespace vobrk {

void ServiceLink::Open(const std::string&) {
    Close();
    arrived.clear();
    session = &service.Open(*this);
}

void ServiceLink::Close() {
    if (session) service.Close(*std::exchange(session, nullptr));
}

void ServiceLink::Send(const std::vector<uint8_t>& packet, How how) {
    if (session) service.Take(*session, Packet::Decode(packet), how);
}

void ServiceLink::SendInThread(const std::vector<uint8_t>& packet, uint8_t, int) {
    std::lock_guard guard(mutex);
    fromThreads.push_back(packet);
}

void ServiceLink::Flush() {
    std::unique_lock guard(mutex);
    auto packets = std::exchange(fromThreads, {});
    guard.unlock();
    for (auto& packet : packets) Send(packet, {.reliable = false});
}

std::optional<std::vector<uint8_t>> ServiceLink::Receive() {
    Flush();
    service.Update();
    if (arrived.empty()) return {};
    auto packet = std::move(arrived.front());
    arrived.pop_front();
    return packet;
}

}  // namespace vobrk
