#pragma once
#include "service/Service.h"

namespace vobrk {

// Tells players who come into the town who wants to be their friend and still waits for an answer.
void AskAboutFriends(Service& service, const Session& session);

}  // namespace vobrk
