#pragma once

namespace vobrk::RunSession {

// Connects runs to the account, the servers and the disk; called once, when the game starts.
void Init();

}  // namespace vobrk::RunSession
