#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "engine/base/Log.h"

using namespace vobrk;

namespace {

// A text with a mistake is only logged, and then missing.
TEST(TextsTest, AreReadWholeInEveryLanguage) {
    std::string errors;
    const auto hook = Log::AddHook([&](Log::Level level, const std::string& line) {
        if (level == Log::Level::Error) errors += line + "\n";
    });
    AssetPackage::Default().AddFolder("content");
    for (const char* language : {"English", "Chinese"}) {
        Localisation::SetLanguage(language);
        EXPECT_TRUE(Localisation::Translate("激活卡牌")) << language;
    }
    EXPECT_EQ(errors, "");
    AssetPackage::Default().Clear();
    Localisation::RefreshSources();
    Log::RemoveHook(hook);
}

}  // namespace
