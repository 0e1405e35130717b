#include "engine/platform/SettingsStore.h"
#include "game/config/GameType.h"
#include "game/config/tables/Materials.h"
#include "game/session/end/Settlement.h"
#include "game/session/run/SingleRecord.h"

#include "tests/game/config/TableRows.h"
#include "tests/game/session/SessionTest.h"

using namespace vobrk;

namespace {

using SingleRecordTest = SessionTest;

TEST_F(SingleRecordTest, ADamagedOneIsNotTakenOver) {
    Enter("Last");
    PlayFor(2);
    const std::string file = SingleRecord::Names().roomData, whole = SaveFiles::Load(file).value();
    SaveFiles::Save(file, whole.substr(0, whole.size() / 2));
    EXPECT_FALSE(SingleRecord::LoadRoomDataAndSet());
    EXPECT_TRUE(run->roomName.empty());
    EXPECT_FALSE(MyLockvaneManager::IsLoadSingleRecord);

    SaveFiles::Save(file, whole);
    EXPECT_TRUE(SingleRecord::LoadRoomDataAndSet());
    EXPECT_EQ(run->roomName, "run1");
    MyLockvaneManager::IsLoadSingleRecord = false;
}

TEST_F(SingleRecordTest, AfterAnUpdateItsSceneBeginsAgain) {
    Enter("Last");
    PlayFor(3);
    const std::string inputs = SingleRecord::Names().syncedData;
    EXPECT_TRUE(SingleRecord::LoadRoomDataAndSet());
    EXPECT_TRUE(SaveFiles::Exists(inputs));
    AssetPackage::Default().version = "next";
    EXPECT_TRUE(SingleRecord::LoadRoomDataAndSet());
    EXPECT_FALSE(SaveFiles::Exists(inputs));
    SaveFiles::Save(inputs, "played since");
    EXPECT_TRUE(SingleRecord::LoadRoomDataAndSet());
    EXPECT_TRUE(SaveFiles::Exists(inputs));
    AssetPackage::Default().version.clear();

    // Saved by a program with other rules, and by one that wrote no mark of its rules. Without any entry it
    // can't be read.
    SettingsStore& store = SettingsStore::Default();
    const std::string file = SingleRecord::Names().roomData, own = store.Get<std::string>(file, "");
    const std::string places = own.substr(own.rfind(' '));
    for (const char* mark : {" 0123abcd", ""}) {
        store.Set(file, mark + places);
        SaveFiles::Save(inputs, "by other rules");
        EXPECT_TRUE(SingleRecord::LoadRoomDataAndSet());
        EXPECT_FALSE(SaveFiles::Exists(inputs));
    }
    store.Remove(file);
    EXPECT_FALSE(SingleRecord::LoadRoomDataAndSet());
    store.Set(file, own);
    EXPECT_TRUE(SingleRecord::LoadRoomDataAndSet());

    LoadRows<MaterialConfig>({{{"ID", "1234567"}}});
    EXPECT_FALSE(SingleRecord::LoadRoomDataAndSet()) << "what was picked up would be something else";
    MyLockvaneManager::IsLoadSingleRecord = false;
}

TEST_F(SingleRecordTest, ADeepDarkRunGoesOnFromTheStartOfItsLevel) {
    AddStage("DeepDark_1", "");
    run->curScene = "DeepDark_1";
    int& period = UserDataManager::Instance()->darkNumOfPeriods;
    run->deepDarkCurrent = period = 2;
    Enter("DeepDark_1");
    PlayFor(2);
    EXPECT_FALSE(SingleRecord::HaveRecord());
    EXPECT_TRUE(SingleRecord::HaveSpecialRecord());
    run->ClearData();
    EXPECT_TRUE(SingleRecord::LoadSpecialRoomDataAndSet());
    EXPECT_EQ(run->curScene, "DeepDark_1");
    EXPECT_FALSE(MyLockvaneManager::IsLoadSingleRecord);

    run->gameType = GameType::DeepDark;
    const ReplayMode alone = std::exchange(ReplayRecord::replayMode, ReplayMode::NO_REPLAY);
    Settlement::SendCountToServer(false);  // a run with others ends
    EXPECT_TRUE(SingleRecord::HaveSpecialRecord());
    ReplayRecord::replayMode = alone;

    // Its week is over. The number of a week comes again after four.
    const std::string saved = SaveFiles::Load(SingleRecord::NewSpecialNames().roomData).value();
    for (auto [number, age] : {std::pair(3, 7), {2, 28}}) {
        period = 2;
        const std::string file = SingleRecord::NewSpecialNames().roomData;
        SaveFiles::Save(file, saved);
        const auto path = SaveFiles::PathOf(file);
        last_write_time(path, last_write_time(path) - std::chrono::days(age));
        period = number;
        EXPECT_FALSE(SingleRecord::GoOnInDeepDark()) << age;
        EXPECT_FALSE(SingleRecord::HaveSpecialRecord());
    }
}

}  // namespace
