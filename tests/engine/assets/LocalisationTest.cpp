#include "engine/assets/Localisation.h"

#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kept.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

TEST(LocalisationTest, AnswersInTheCurrentLanguageOrNothing) {
    TestFolder folder;
    folder.Write("texts/A.texts",
                 R"({"languages": ["Chinese", "English"], "terms": {"ok": ["成功", "Success"]}})");
    folder.Write("texts/B.texts", R"({"languages": ["English"], "terms": {"公告": ["News"], "todo": [""]}})");
    folder.Write("texts/Broken.texts", R"({"languages": ["English"], "terms": {"x": []}})");
    AssetPackage::Default().AddFolder(folder.path);

    EXPECT_EQ(Localisation::Translate("ok"), "成功");
    EXPECT_EQ(Localisation::Translate("公告"), std::nullopt);
    EXPECT_EQ(Localisation::TranslateInto("English", "ok"), "Success");  // before the language changes
    EXPECT_EQ(Localisation::Translate("ok"), "成功");
    Localisation::SetLanguage("English");
    EXPECT_EQ(Localisation::Translate("ok"), "Success");
    EXPECT_EQ(Localisation::Translate("公告"), "News");
    EXPECT_EQ(Localisation::Translate("todo"), std::nullopt);

    AssetPackage::Default().Clear();
    Localisation::RefreshSources();
    EXPECT_EQ(Localisation::Translate("ok"), std::nullopt);
    KeptBase::End(Lifetime::Process);
}

TEST(LocalisationTest, TermsMayMoveWithAnUpdate) {
    TestFolder folder;
    folder.Write("texts/Left.texts", R"({"languages": ["Chinese"], "terms": {"moved": ["old"]}})");
    folder.Write("new", R"({"languages": ["Chinese"], "terms": {"moved": ["new"], "next": ["too"]}})");
    AssetPackage::Default().AddFolder(folder.path);
    AssetPackage::Default().Update("texts/Other.texts", folder.path / "new");
    EXPECT_EQ(Localisation::Translate("moved"), "new");
    EXPECT_EQ(Localisation::Translate("next"), "too");
    AssetPackage::Default().Clear();
    KeptBase::End(Lifetime::Process);
}

}  // namespace
