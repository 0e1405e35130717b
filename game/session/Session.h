#pragma once

namespace vobrk::RunSession {

// Joins runs to the account, the servers and the disk; once, when the game starts.
void Init();

}  // namespace vobrk::RunSession
