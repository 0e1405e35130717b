// Achievements. Runs count for them without any end date. Each has a chest, and some can be worn.
#include <algorithm>

#include "game/config/tables/Tasks.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/Registered.h"
#include "service/kit/Tasks.h"

namespace vobrk {

namespace {

constexpr const char* worn = "worn achievement";

const KeptTable achieved(
    "CREATE TABLE IF NOT EXISTS achieved(uid TEXT, id INTEGER, time INTEGER, PRIMARY KEY(uid, id))");

// Gives the account all achievements of the present tables.
std::vector<Tasks::Task> AllOf(Service& service, const std::string& uid) {
    const std::vector<Tasks::Task> all = Tasks::Of(service, uid, Tasks::achievements);
    std::vector<Tasks::Task> more;
    bool isChanged = false;
    for (const AchievementConfigRow& row : AchievementConfig::Instance->rowList()) {
        const auto task = std::ranges::find(all, row.ID, &Tasks::Task::id);
        if (task == all.end()) {
            more.push_back({row.ID, row.NeedNum});
        } else if (task->needed != row.NeedNum) {
            Tasks::SetNeeded(service, uid, Tasks::achievements, row.ID, row.NeedNum);
            isChanged = true;
        }
    }
    if (!more.empty()) Tasks::HandOut(service, uid, Tasks::achievements, more, Periods::Ever);
    return more.empty() && !isChanged ? all : Tasks::Of(service, uid, Tasks::achievements);
}

// When each was done. That is noted when the account is sent to its client, right after the run.
std::map<int, int64_t> TimesOf(Service& service, const std::string& uid,
                               const std::vector<Tasks::Task>& tasks) {
    std::map<int, int64_t> times;
    for (auto& row : service.database.Run("SELECT id, time FROM achieved WHERE uid = ?", {uid}))
        times[static_cast<int>(row.Number(0))] = row.Number(1);
    for (const Tasks::Task& task : tasks) {
        if (task.num < task.needed || !times.emplace(task.id, service.Now()).second) continue;
        service.database.Run("INSERT INTO achieved VALUES(?, ?, ?)", {uid, task.id, service.Now()});
    }
    return times;
}

const LoginPart achievements([](Service& service, const std::string& uid, S2C_Login& login) {
    service.Step([&] {
        const std::vector<Tasks::Task> tasks = AllOf(service, uid);
        std::map<int, int64_t> times = TimesOf(service, uid, tasks);
        const int64_t wornOne = service.profiles.Number(uid, worn);
        for (const Tasks::Task& task : tasks) {
            if (!AchievementConfig::Instance->ContainsKey(task.id)) continue;  // of earlier tables
            S2C_AchievementData& data = login.achievementData.emplace_back();
            data.achievementId = task.id;
            data.finishNum = task.num;
            data.isOpenTreasure = task.isTaken;
            data.isWear = task.id == wornOne;
            data.finishTime = times[task.id] / 1000;
            data.extraData = task.kinds;
        }
    });
});

void OnOpenAchievementTreasure(Service& service, Session& session,
                               const C2S_OpenAchievementTreasure& request) {
    S2C_OpenAchievementTreasure reply;
    reply.wearAchievementId = request.achievementId;
    S2C_OpenBox box;
    const bool isOpened = Answer(service, session, reply, [&] {
        const auto* row = AchievementConfig::Instance->TryGet(request.achievementId);
        if (!row || row->OpenTreasureId == 0) throw Refused{ApiMessage::WrongRequest};
        Tasks::Take(service, session.uid, Tasks::achievements, row->ID);
        box = Goods::Open(service, session.uid, row->OpenTreasureId);
    });
    if (!isOpened) return;
    Tell(session, box);
    Goods::TellBalances(service, session, box);
}

void OnWearAchievement(Service& service, Session& session, const C2S_WearAchievement& request) {
    S2C_WearAchievement reply;
    reply.wearAchievementId = request.achievementId;
    Answer(service, session, reply, [&] {
        const int id = request.achievementId;
        if (id != 0) {  // 0 takes it off
            const auto* row = AchievementConfig::Instance->TryGet(id);
            const auto tasks = Tasks::Of(service, session.uid, Tasks::achievements);
            const auto task = std::ranges::find(tasks, id, &Tasks::Task::id);
            if (!row || row->CardConfig.empty() || task == tasks.end() || task->num < task->needed)
                throw Refused{ApiMessage::WrongRequest};
        }
        service.profiles.SetNumber(session.uid, worn, id);
    });
}

const MessageHandler openAchievementTreasure(&OnOpenAchievementTreasure), wearAchievement(&OnWearAchievement);

}  // namespace

}  // namespace vobrk
