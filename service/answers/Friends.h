#pragma once
#include "service/Service.h"

namespace vobrk {

// Tells whoever comes into the town who wants to be a friend and still waits for an answer.
void AskAboutFriends(Service& service, const Session& session);

}  // namespace vobrk
