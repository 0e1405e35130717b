#pragma once

// What a draw or a promotion has brought when the line broke before its answer: the account has it then, and
// nobody has seen it. So what there was is noted before, and what has come since is shown behind the next
// login, also after the game was closed.
//     LostAnswer::Expect();
//     draw.Ask<S2C_RelicsDrawGet>(request);
namespace vobrk::LostAnswer {

void Expect();
void Came();  // there is nothing more to show
void Tell();

}  // namespace vobrk::LostAnswer
