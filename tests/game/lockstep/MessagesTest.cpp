#include <gtest/gtest.h>

#include "game/core/ReplayRecord.h"
#include "game/lockstep/DebugRecordUtils.h"
#include "game/lockstep/LockstepNotices.h"
#include "game/lockstep/LockvaneInput.h"
#include "game/lockstep/SyncedData.h"

using namespace vobrk;

namespace {

SyncedData FullRecord() {
    SyncedData record(3, 77, "Stage_01");
    record.activePlayer = 5;
    record.dropPlayer = true;
    record.dropFromPlayerId = 2;
    InputData& data = record.inputData;
    data.AddString(1, "hello");
    data.AddByte(9, 200);
    data.AddByte(2, 7);
    data.AddInt(1, -5);
    data.AddFP(4, FP::FromRaw(-1));
    data.AddByteArray(5, {1, 2, 3});
    data.AddLvVector(6, LvVector(FP(1), FP(2), FP(-3)));
    data.AddLvVector2(7, LvVector2(FP::Half, FP(-9)));
    return record;
}

}  // namespace

TEST(SyncedData, HasTheAgreedBytes) {
    SyncedData record(3, 0x01020304, "ab");
    record.inputData.AddInt(8, -2);
    record.inputData.AddString(1, "x");
    record.inputData.AddByte(7, 9);
    EXPECT_EQ(SyncedData::Encode({&record, 1}),
              (Bytes{4, 3, 2, 1, 3, 0, 0,   255, 255, 255, 255, 2, 0, 0, 0, 'a', 'b',     // header
                     3, 7, 0, 9, 8, 2, 254, 255, 255, 255, 1,   1, 1, 0, 0, 0,   'x'}));  // by kind
}

TEST(SyncedData, ComesBackAsItWasSent) {
    SyncedData first = FullRecord(), second(4, 78, "");
    std::vector<SyncedData> received = SyncedData::Decode(SyncedData::Encode(std::vector{first, second}));
    ASSERT_EQ(received.size(), 2u);
    EXPECT_EQ(received[0].tick, 77);
    EXPECT_EQ(received[0].inputData.ownerID, 3);
    EXPECT_EQ(received[0].activePlayer, 5);
    EXPECT_TRUE(received[0].dropPlayer);
    EXPECT_EQ(received[0].dropFromPlayerId, 2);
    EXPECT_EQ(received[0].sceneName, "Stage_01");
    EXPECT_EQ(received[0].inputData.Count(), 8);
    EXPECT_EQ(received[0].inputData, first.inputData);
    EXPECT_TRUE(received[1].inputData.IsEmpty());
}

TEST(SyncedData, RefusesEveryCutAndForgedLengths) {
    SyncedData record = FullRecord();
    const Bytes whole = SyncedData::Encode({&record, 1});
    for (size_t length = 1; length < whole.size(); length++) {
        EXPECT_THROW(SyncedData::Decode(std::span(whole).first(length)), WireError) << length;
    }
    for (uint8_t top : {0x7F, 0x80, 0xFF}) {  // of the scene name's length
        Bytes forged = whole;
        forged[14] = top;
        EXPECT_THROW(SyncedData::Decode(forged), WireError);
    }
}

TEST(InputData, TakesNoMoreThanOneCountByteCanTell) {
    InputData data;
    for (int key = 0; key < 200; key++) data.AddByte(static_cast<uint8_t>(key), 1);
    for (int key = 0; key < 56; key++) data.AddInt(static_cast<uint8_t>(key), 1);
    EXPECT_EQ(data.Count(), 255);
    data.AddByte(0, 2);  // an entry that exists can still be changed
    EXPECT_EQ(data.GetByte(0), 2);

    Bytes bytes;
    WireWriter to(bytes);
    data.Serialize(to);
    InputData read;
    WireReader from(bytes);
    read.Deserialize(from);
    EXPECT_EQ(read, data);
}

TEST(InputData, TextsAreAsciiBeforeTheyTravel) {
    InputData data;
    data.AddString(1, "a旅b😀c");
    EXPECT_EQ(data.GetString(1), "a?b??c");
}

TEST(LockvaneInput, TellsZeroFromNotWritten) {
    InputData data;
    LockvaneInput::SetInt(1, 5);  // this writes nothing, since no input is being collected
    LockvaneInput::currentInputData = &data;
    LockvaneInput::SetByte(1, 0);
    LockvaneInput::SetInt(1, 0);
    LockvaneInput::SetFP(1, FP::Zero);
    LockvaneInput::SetBool(2, false);
    LockvaneInput::SetBool(3, true);
    LockvaneInput::SetLvVector2(1, LvVector2());
    LockvaneInput::SetLvVector2(2, LvVector2(FP::Zero, FP(5)));
    LockvaneInput::currentInputData = nullptr;
    const LvVector2 none(FP::MaxValue, FP::MaxValue);
    EXPECT_EQ(data.GetLvVector2(1), none);
    EXPECT_EQ(data.GetInt(1), INT32_MAX);

    LockvaneInput::currentSimulationData = &data;
    EXPECT_EQ(LockvaneInput::GetByte(1), 0);
    EXPECT_EQ(LockvaneInput::GetByte(9), 255);
    EXPECT_EQ(LockvaneInput::GetInt(1), 0);
    EXPECT_EQ(LockvaneInput::GetInt(9), INT32_MAX);
    EXPECT_EQ(LockvaneInput::GetFP(1), FP::Zero);
    EXPECT_EQ(LockvaneInput::GetFP(9), FP::MaxValue);
    EXPECT_EQ(LockvaneInput::GetBool(2), 1);
    EXPECT_EQ(LockvaneInput::GetBool(3), 2);
    EXPECT_EQ(LockvaneInput::GetBool(9), 0);
    EXPECT_EQ(LockvaneInput::GetLvVector2(1), LvVector2());
    EXPECT_EQ(LockvaneInput::GetLvVector2(2), LvVector2(FP::Zero, FP(5)));
    EXPECT_EQ(LockvaneInput::GetLvVector2(9), none);

    LockvaneInput::currentSimulationData = nullptr;  // it is no player's turn
    EXPECT_EQ(LockvaneInput::GetInt(1), 0);
    EXPECT_EQ(LockvaneInput::GetBool(3), 1);
    EXPECT_EQ(LockvaneInput::GetLvVector2(2), none);
}

TEST(SyncedInfo, NamesTheDeviceOnlyWhileAReplayIsLookedInto) {
    SyncedInfo info;
    info.playerId = 2;
    info.sceneName = "Stage_01";
    info.device = "phone";
    for (bool deep : {false, true}) {
        ReplayRecord::IsDeepLoadRecord = deep;
        SyncedInfo ready = SyncedInfo::Decode(info.Encode());
        EXPECT_EQ(ready.sceneName, "Stage_01");
        EXPECT_EQ(ready.device, deep ? "phone" : "");
        EXPECT_FALSE(ready.checksum);

        SyncedInfo checked = info;
        checked.tick = 400;
        checked.checksum = "0123";
        checked = SyncedInfo::Decode(checked.Encode());
        EXPECT_EQ(checked.tick, 400);
        EXPECT_EQ(checked.checksum, "0123");
    }
    ReplayRecord::ClearRecordFlag();
    Bytes cut = info.Encode();
    cut.pop_back();
    EXPECT_THROW(SyncedInfo::Decode(cut), WireError);
}

TEST(DebugRecordUtils, PutsACommaBehindEachElement) {
    EXPECT_EQ(DebugRecordUtils::ToString(std::vector<int>{1, 2, 3}), "1,2,3,");
    EXPECT_EQ(DebugRecordUtils::ToString(std::vector<std::string>()), "");
    EXPECT_EQ(DebugRecordUtils::ToString(std::vector{LvVector2(1, 2)}), "(1.0, 2.0),");
    EXPECT_EQ(DebugRecordUtils::ToString(static_cast<const FP*>(nullptr)), "null");
}
