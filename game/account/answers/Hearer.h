#pragma once
#include <vector>

namespace vobrk::Answers {

// A file's listeners. Each file registers its own, so nobody has to keep a list of them:
//     const Hearer pets(&Hear);
class Hearer {
public:
    explicit Hearer(void (*hear)()) { All().push_back(hear); }
    static void HearAll() {
        for (auto hear : All()) hear();
    }

private:
    static std::vector<void (*)()>& All() {
        static std::vector<void (*)()> all;
        return all;
    }
};

}  // namespace vobrk::Answers
