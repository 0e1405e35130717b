// The summer's wars: a week in which players first fight, then race, then try to outlive each other.
#include "game/protocol/messages/LoginMessages.h"
#include "service/kit/Calendar.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

const LoginPart opens([](Service& service, const std::string& uid, S2C_Login& login) {
    const auto event = Calendar::Find(service, uid, "wars");
    if (!event) return;
    const char* war = event->day <= 2   ? "SummerWarsMatch"
                      : event->day == 3 ? "SummerWarsDuel"
                      : event->day <= 5 ? "SummerWarsRace"
                                        : "SummerWarsSurvive";
    Calendar::ChangeSettings(login, {"SummerWars", war}, *event);
});

}  // namespace

}  // namespace vobrk
