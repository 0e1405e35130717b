// The fire book: three tasks for each of an account's first days, which stay until it closes.
#include <algorithm>

#include "game/config/HubPages.h"
#include "game/config/tables/Activities.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/Calendar.h"
#include "service/kit/Claims.h"
#include "service/kit/Deeds.h"
#include "service/kit/Leftovers.h"
#include "service/kit/ListGoods.h"
#include "service/kit/Packs.h"
#include "service/kit/Registered.h"
#include "service/kit/Tasks.h"

namespace vobrk {

namespace {

using Periods::Ever;

const std::string tasks = "fire book", honour = "fire book honour", boxes = "fire book boxes";

// Tasks that runs count have the number of a daily task; those that happen in the town have the number of a
// deed.
using Tasks::firstOfRuns;

class FireBook {
public:
    FireBook(Service& service, const std::string& uid)
        : service(service),
          uid(uid),
          event(Calendar::Find(service, uid, std::to_string(HubPages::FireBook))) {}

    bool IsOpen() const { return event.has_value(); }
    int Day() const {
        int last = 0;
        for (auto& row : Rows()) last = std::max(last, row.Day);
        return std::min(event->day, last);
    }

    // Hands out the tasks of new days, and counts what has happened in the town.
    void Update() {
        if (!IsOpen()) throw Refused{ApiMessage::NotOpen};
        std::vector<Tasks::Task> due;
        for (auto& row : Rows())
            if (row.Day <= Day()) due.push_back({row.ID, row.totalNum});
        Tasks::HandOut(service, uid, tasks, due, Ever);
        CountDeeds();
    }
    void CountDeeds() {
        for (const Tasks::Task& task : Tasks::Of(service, uid, tasks)) {
            const auto* row = FireBookConfig::Instance->TryGet(task.id);
            if (row && row->MultiTaskId < firstOfRuns && task.num < task.needed)
                Tasks::Count(service, uid, tasks, task.id,
                             Deeds::Of(service, uid, Deeds::Deed{row->MultiTaskId}) - task.num);
        }
    }

    S2C_OpenBox TakeTask(int task) {
        Update();
        Tasks::Take(service, uid, tasks, task);
        const FireBookConfigRow* row = FireBookConfig::Instance->Get(task);
        Periods::Add(service, uid, honour, Ever, row->RewardValue);
        return Goods::Open(service, uid, row->BoxID);
    }
    S2C_OpenBox TakeBox(int index) {
        if (!IsOpen()) throw Refused{ApiMessage::NotOpen};
        Claims::Take(service, uid, boxes, index, ReachedBoxes());
        return Packs::OpenOrWorth(service, uid, Progress().Value4.at(static_cast<size_t>(index)));
    }

    // Takes what is left once the book is closed.
    std::vector<Goods::Good> TakeLeft() {
        std::vector<Goods::Good> goods;
        if (IsOpen() || Tasks::Of(service, uid, tasks).empty()) return goods;
        CountDeeds();
        auto add = [&](int box) { std::ranges::copy(Goods::DrawBox(box), std::back_inserter(goods)); };
        for (const Tasks::Task& task : Tasks::Of(service, uid, tasks)) {
            const FireBookConfigRow* row = FireBookConfig::Instance->TryGet(task.id);
            if (!row || task.isTaken || task.num < task.needed) continue;
            Periods::Add(service, uid, honour, Ever, row->RewardValue);
            add(row->BoxID);
        }
        for (int box : Claims::Left(service, uid, boxes, ReachedBoxes(), Ever, service.Now()))
            add(Progress().Value4.at(static_cast<size_t>(box)));
        Tasks::Remove(service, uid, tasks);
        return goods;
    }

    int Honour() const { return static_cast<int>(Periods::Number(service, uid, honour, Ever)); }
    std::vector<int> BoxStates() const {
        return Claims::States(service, uid, boxes, ReachedBoxes(),
                              static_cast<int>(Progress().Value3.size()));
    }
    std::vector<S2C_DailyTaskData> TaskStates() const {
        return Tasks::DataOf(Tasks::Of(service, uid, tasks));
    }
    int64_t SecondsLeft() const { return event->end - service.Now() / 1000; }

private:
    static std::span<const FireBookConfigRow> Rows() { return FireBookConfig::Instance->rowList(); }
    static const BaseSettingConfigRow& Progress() {
        return *BaseSettingConfig::Instance->Get("HunterNewYearRewardProgress");
    }
    int ReachedBoxes() const {
        return static_cast<int>(
            std::ranges::count_if(Progress().Value3, [has = Honour()](int needed) { return has >= needed; }));
    }

    Service& service;
    const std::string& uid;
    std::optional<Calendar::Event> event;
};

void Fill(S2C_FireBookRefreshView& reply, FireBook& book) {
    book.Update();
    reply.curDay = book.Day();
    reply.boxStateArray = book.BoxStates();
    reply.curExp = book.Honour();
    reply.newYearTaskData = book.TaskStates();
    reply.remainTime = book.SecondsLeft();
}

void OnFireBookRefreshView(Service& service, Session& session, const C2S_FireBookRefreshView&) {
    S2C_FireBookRefreshView reply;
    FireBook book(service, session.uid);
    Answer(service, session, reply, [&] { Fill(reply, book); });
}

void OnFireBookGetReward(Service& service, Session& session, const C2S_FireBookGetReward& request) {
    S2C_FireBookGetReward reply;
    FireBook book(service, session.uid);
    const bool isTaken = Answer(service, session, reply, [&] {
        reply.itemData = book.TakeTask(request.taskId);
        reply.curday = book.Day();
        reply.boxStateArray = book.BoxStates();
        reply.curExp = book.Honour();
        reply.newYearTaskData = book.TaskStates();
    });
    if (isTaken) Goods::TellBalances(service, session, reply.itemData);
}

void OnFireBookGetBox(Service& service, Session& session, const C2S_FireBookGetBox& request) {
    S2C_OpenBox goods;
    S2C_FireBookGetBox reply;
    FireBook book(service, session.uid);
    const bool isTaken = Answer(service, session, reply, [&] {
        goods = book.TakeBox(request.index);
        reply.boxStateArray = book.BoxStates();
        reply.curExp = book.Honour();
        ListGoods(goods, reply);
    });
    if (isTaken) Goods::TellBalances(service, session, goods);
}

const MessageHandler refreshView(&OnFireBookRefreshView), getReward(&OnFireBookGetReward),
    getBox(&OnFireBookGetBox);

const TaskHearer runs([](Service& service, const std::string& uid, const C2S_Count& run) {
    FireBook book(service, uid);
    if (!book.IsOpen()) return;
    book.Update();
    for (const C2S_DailyTask& done : run.dailyTask) {
        for (auto& row : FireBookConfig::Instance->rowList()) {
            if (done.taskId >= firstOfRuns && row.MultiTaskId == done.taskId)
                Tasks::Count(service, uid, tasks, row.ID, done.num);
        }
    }
});

const Leftovers::Left left([](Service& service, const std::string& uid) {
    return FireBook(service, uid).TakeLeft();
});

const LoginPart fireBook([](Service& service, const std::string& uid, S2C_Login& login) {
    FireBook book(service, uid);
    if (book.IsOpen()) service.Step([&] { Fill(login.fireBookInfo, book); });
});

}  // namespace

}  // namespace vobrk
