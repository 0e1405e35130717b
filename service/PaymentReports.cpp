#include "service/PaymentReports.h"

#include <charconv>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Signature.h"
#include "game/protocol/ApiMessage.h"
#include "service/kit/Packs.h"

namespace vobrk {

namespace {

enum Status { Done = 200, Malformed = 400, NotAllowed = 403, Unknown = 404, TooLittle = 409, Later = 503 };

WebServer::Reply Refuse(Status status, const std::string& why) {
    Log::Warning("a payment isn't taken: {0}", why);
    return {status, why};
}

WebServer::Reply Note(Service& service, const std::string& order, int amount) {
    const std::optional<int> price = Packs::PriceOf(service, order);
    if (!price) return Refuse(Unknown, "there is no such order");
    if (amount < *price) return Refuse(TooLittle, Text("the order costs {0}", *price));
    const bool isNoted = service.Step([&] { Packs::NotePaid(service, order); }) == ApiMessage::Success;
    return isNoted ? WebServer::Reply{Done, "paid"} : Refuse(Later, "nothing can be stored now");
}

}  // namespace

WebServer::Reply PaymentReports::Take(const std::string& report) {
    constexpr std::string_view orderKey = "order=", amountKey = "&amount=", signKey = "&sign=";
    constexpr auto longestWait = std::chrono::seconds(3);
    constexpr size_t longest = 1000;
    if (secret.empty()) return Refuse(NotAllowed, "this service takes no payments");
    const size_t amountAt = report.find(amountKey), signAt = report.rfind(signKey);
    const bool isWhole = report.size() <= longest && report.starts_with(orderKey) && signAt != report.npos &&
                         amountAt < signAt;
    if (!isWhole) return Refuse(Malformed, "expected order, amount and sign");
    if (!IsSigned(report.substr(0, signAt), secret, report.substr(signAt + signKey.size())))
        return Refuse(NotAllowed, "the signature is wrong");
    int amount = 0;
    const char* end = report.data() + signAt;
    const auto read = std::from_chars(report.data() + amountAt + amountKey.size(), end, amount);
    if (read.ec != std::errc() || read.ptr != end) return Refuse(Malformed, "the amount is no number");

    std::future<WebServer::Reply> reply;
    {
        const std::lock_guard guard(mutex);
        Waiting& next = waiting.emplace_back();
        next.order = report.substr(orderKey.size(), amountAt - orderKey.size());
        next.amount = amount;
        reply = next.reply.get_future();
    }
    if (reply.wait_for(longestWait) == std::future_status::ready) return reply.get();
    return Refuse(Later, "the service is busy");  // when reported again, it is paid once
}

void PaymentReports::Settle(Service& service) {
    std::list<Waiting> reports;
    {
        const std::lock_guard guard(mutex);
        reports.swap(waiting);
    }
    for (Waiting& report : reports) report.reply.set_value(Note(service, report.order, report.amount));
}

}  // namespace vobrk
