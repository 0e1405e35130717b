#include <zip.h>

#include "engine/base/MainThread.h"
#include "engine/platform/WebSender.h"
#include "game/account/connection/LastRoom.h"
#include "game/core/BuildSetting.h"
#include "game/session/records/SaveRecordManager.h"
#include "game/session/records/UploadRecordManager.h"
#include "tests/AnsweringServer.h"
#include "tests/game/session/SessionTest.h"

using namespace vobrk;
using SuffixType = UploadRecordManager::SuffixType;
using UploadState = UploadRecordManager::UploadState;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct UploadRecordTest : SessionTest {
    UploadRecordTest() {
        MainThread::ClaimForThisThread();
        SetBuild();
    }
    void SetBuild() {
        BuildSetting::Set("RecordUrl", server.url + "/record");
        BuildSetting::Set("ChannelId", "c9");
    }
    void StartAgain() {
        KeptBase::End(Lifetime::Process);
        SetBuild();
        UploadRecordManager::Init();
    }
    static void Record(const std::string& room) {
        UploadRecordManager::AddRoomName(room, "u1");
        SaveFiles::Save(SaveRecordManager::GetPath(room, "Pond_Level1"), "inputs of " + room);
    }
    // Checks what is to be sent, and waits until nothing is on its way any more.
    static void Check() {
        UploadRecordManager::CheckUpload();
        for (int quiet = 0; quiet < 50; quiet++) {
            MainThread::Drain();
            if (WebSender::CountUnderWay() > 0) quiet = 0;
            usleep(1000);
        }
    }
    std::vector<std::string> Archives() { return SaveFiles::Files("UploadRecordFolder"); }

    int refusals = 0;
    std::vector<std::string> arrived;
    AnsweringServer server{[this](const AnsweringServer::Request& request) {
        if (request.method != "POST") return std::string();
        arrived.push_back(request.body);
        return std::string(refusals-- > 0 ? "404" : "");
    }};
};

std::vector<std::string> FilesOf(const std::string& archive) {
    zip_error_t error;
    zip_source_t* source = zip_source_buffer_create(archive.data(), archive.size(), 0, &error);
    zip_t* zip = zip_open_from_source(source, ZIP_RDONLY, &error);
    std::vector<std::string> files;
    for (zip_int64_t i = 0; zip && i < zip_get_num_entries(zip, 0); i++) {
        char text[1000];
        zip_file_t* file = zip_fopen_index(zip, static_cast<zip_uint64_t>(i), 0);
        const zip_int64_t size = zip_fread(file, text, sizeof text);
        files.push_back(zip_get_name(zip, static_cast<zip_uint64_t>(i), 0) +
                        (": " + std::string(text, size)));
        zip_fclose(file);
    }
    if (zip) zip_discard(zip);
    return files;
}

}  // namespace

TEST_F(UploadRecordTest, SendsWhatIsWantedOnceAndKeepsNothingElse) {
    Record("wanted");
    Record("calm");
    Record("calm12");
    UploadRecordManager::SetRoomNameSuffix("wanted", SuffixType::LongMap);
    UploadRecordManager::SetRoomNameSuffix("wanted", SuffixType::NOK);
    for (const char* error : {"one", "DEBUG_uncounted", "two", "three", "four"})
        UploadRecordManager::SetRoomNameBugSuffix("wanted", error, "stack");
    for (const char* room : {"wanted", "calm", "calm12"})
        UploadRecordManager::SetMasterClient(room, UploadState::Due);

    refusals = 1;
    Check();
    EXPECT_THAT(SaveRecordManager::GetRecordArray(), ElementsAre("wanted"));
    EXPECT_THAT(Archives(), ElementsAre("c9_wanted_u1_NOK_LongMap_Error4.zip"));
    Check();
    ASSERT_EQ(arrived.size(), 2u);
    EXPECT_EQ(arrived[0], arrived[1]);
    EXPECT_THAT(FilesOf(arrived[1]),
                ElementsAre("Pond_Level1.data: inputs of wanted",
                            "_Info: one|Driver|0\nstack\n\ntwo|Driver|0\nstack\n\nthree|Driver|0\nstack\n\n"
                            "four|Driver|0\nstack\n\n"));
    Check();
    EXPECT_EQ(arrived.size(), 2u);
    EXPECT_THAT(SaveRecordManager::GetRecordArray(), IsEmpty());
    EXPECT_THAT(Archives(), IsEmpty());
}

TEST_F(UploadRecordTest, ARunWithManyErrorsIsSentWhileItGoesOnAndOnceMoreAtItsEnd) {
    Record("run1");
    LastRoom::Set("run1");
    for (int i = 0; i < 100; i++) Log::Error("again");
    Check();
    ASSERT_EQ(arrived.size(), 1u);
    UploadRecordManager::SetRoomNameSuffix("run1", SuffixType::NOK);
    UploadRecordManager::SetMasterClient("run1", UploadState::Settled);
    Check();
    EXPECT_EQ(arrived.size(), 2u);
}

TEST_F(UploadRecordTest, ARunInWhichTheGameDiedIsSentAfterTheNextOne) {
    Record("run4");
    UploadRecordManager::SetRoomNameSuffix("run4", SuffixType::LongMap);
    for (int i = 0; i < 3; i++) UploadRecordManager::SetRoomNameBugSuffix("run4", "error", "");
    StartAgain();
    Check();
    EXPECT_EQ(arrived.size(), 1u);
}

TEST_F(UploadRecordTest, GivesUpAfterTwoTriesAlsoWhenTheGameStartsAgainBetween) {
    Record("run2");
    UploadRecordManager::UploadImmediately("run2", "livePlayerError");
    refusals = 9;
    Check();
    StartAgain();
    Check();
    Check();
    EXPECT_EQ(arrived.size(), 2u);
    EXPECT_THAT(SaveRecordManager::GetRecordArray(), IsEmpty());

    Record("run3");
    SaveFiles::Save("UploadRecord.data", SaveFiles::Load("UploadRecord.data")->substr(0, 20));
    KeptBase::End(Lifetime::Process);
    UploadRecordManager::Init();
    EXPECT_FALSE(SaveFiles::Exists("UploadRecord.data"));
}
