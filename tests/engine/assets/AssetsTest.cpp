#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

std::string MessageOf(auto&& work) {
    try {
        work();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "nothing was thrown";
}

TEST(JsonTest, KeepsOrderAndSaysWhereAMistakeIs) {
    Json json = Json::Parse("{\"b\": [1,\n 2.5, \"霜\"],\n\"a\": {\"x\": true}}", "Slime.prefab");
    EXPECT_EQ(json.Fields()[0].first, "b");
    EXPECT_EQ(json["b"].Items()[0].Whole(), 1);
    EXPECT_EQ(json["b"].Items()[1].Number(), 2.5);
    EXPECT_EQ(json["b"].Items()[2].Text(), "霜");
    EXPECT_TRUE(json["a"]["x"].Bool());
    EXPECT_EQ(json.Find("c"), nullptr);

    EXPECT_EQ(MessageOf([&] { json["b"].Items()[1].Whole(); }), "Slime.prefab:2: whole number expected");
    EXPECT_EQ(MessageOf([&] { json["a"]["y"]; }), "Slime.prefab:3: \"y\" is missing");
    EXPECT_EQ(MessageOf([] { Json::Parse("{\"a\": 1,\n\"a\": 2}", "x"); }), "x:2: key \"a\" stands twice");
    EXPECT_TRUE(MessageOf([] { Json::Parse("{\"a\": 1,\n\n]}", "x"); }).starts_with("x:3: "));
    EXPECT_TRUE(MessageOf([] { Json::Parse("[1", "x"); }).starts_with("x:1: "));
}

class AssetPackageTest : public testing::Test {
protected:
    void SetUp() override {
        folder.Write("texts/Hello.txt", "你好");
        folder.Write("scenes/Stage_01.scene", "{}");
        package.AddFolder(folder.path);
    }
    TestFolder folder;
    AssetPackage package;
};

TEST_F(AssetPackageTest, FindsByAddressOnlyAndLoadsOnceWhileHeld) {
    auto hello = package.Load<TextAsset>("^^Hello.txt");
    EXPECT_EQ(hello->text, "你好");
    EXPECT_EQ(package.Load("^^Hello.txt"), hello);
    EXPECT_TRUE(package.ContainsLocation("Stage_01"));
    EXPECT_EQ(package.WithTag("Scene").size(), 1u);
    for (const char* unknown : {"Hello.txt", "^^../texts/Hello.txt", "^^texts/Hello.txt", ""}) {
        EXPECT_FALSE(package.ContainsLocation(unknown)) << unknown;
        EXPECT_THROW(package.Load(unknown), std::runtime_error) << unknown;
    }
}

TEST_F(AssetPackageTest, NewerContentTakesTheOldPlace) {
    auto old = package.Load<TextAsset>("^^Hello.txt");
    folder.Write("../" + folder.path.filename().string() + ".new", "再见");
    std::filesystem::path stored = folder.path.string() + ".new";
    package.Update("texts/Hello.txt", stored);
    package.Update("texts/More.txt", stored);
    EXPECT_EQ(package.Load<TextAsset>("^^Hello.txt")->text, "再见");
    EXPECT_EQ(package.WithTag("texts").size(), 2u);
    std::filesystem::remove(stored);
}

TEST_F(AssetPackageTest, RefusesTwoFilesOfOneAddress) {
    folder.Write("other/Hello.txt", "");
    EXPECT_THROW(package.AddFolder(folder.path), std::runtime_error);
}

}  // namespace
