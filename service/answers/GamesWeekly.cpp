// The game of the week, its tasks, boxes and packs.
#include "service/answers/GamesWeekly.h"

#include <algorithm>

#include "game/config/HubPages.h"
#include "game/config/TaskLists.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "service/kit/Answer.h"
#include "service/kit/Calendar.h"
#include "service/kit/Claims.h"
#include "service/kit/Leftovers.h"
#include "service/kit/ListGoods.h"
#include "service/kit/Packs.h"
#include "service/kit/TaskRewards.h"
#include "service/kit/Tasks.h"

namespace vobrk {

namespace {

using Periods::Daily, Periods::Weekly;

const std::string tasks = "weekly tasks", points = "weekly points", boxes = "weekly boxes";

const std::string page = std::to_string(HubPages::WeeklyGames);

const WeeklyActivityConfigRow* WeekOf(Service& service, const std::string& uid, int64_t time) {
    const auto event = Calendar::Find(service, uid, page, time);
    const auto& rows = WeeklyActivityConfig::Instance->rowList();
    const auto row =
        event ? std::ranges::find(rows, event->name, &WeeklyActivityConfigRow::Name_TxLocalize) : rows.end();
    return row == rows.end() ? nullptr : &*row;
}
const WeeklyActivityConfigRow* WeekOf(Service& service, const std::string& uid) {
    return WeekOf(service, uid, service.Now());
}
const WeeklyActivityConfigRow& OpenRow(Service& service, const std::string& uid) {
    const auto* row = WeekOf(service, uid);
    if (!row) throw Refused{ApiMessage::NotOpen};
    return *row;
}

// --- Tasks

void HandOutToday(Service& service, const std::string& uid) {
    if (!WeekOf(service, uid) || !Tasks::Of(service, uid, tasks).empty()) return;
    Leftovers::Send(service, uid);
    std::vector<Tasks::Task> today;
    for (auto& row : DailyTaskConfig::Instance->rowList())
        if (TaskLists::In(TaskLists::Weekly, row)) today.push_back({row.ID, row.Num});
    Tasks::HandOut(service, uid, tasks, today, Daily);
}

std::vector<Goods::Good> TakeTask(Service& service, const std::string& uid, int task) {
    const auto entry = TaskLists::In(TaskLists::Weekly, task);
    if (!entry) throw Refused{ApiMessage::WrongRequest};
    OpenRow(service, uid);
    Tasks::Take(service, uid, tasks, task);
    Periods::Add(service, uid, points, Weekly, entry->points);
    return {{entry->type, entry->config, entry->num}};
}

// --- The page

int Points(Service& service, const std::string& uid) {
    return static_cast<int>(Periods::Number(service, uid, points, Weekly));
}
int ReachedBoxes(const WeeklyActivityConfigRow& row, int has) {
    return static_cast<int>(
        std::ranges::count_if(row.TaskProgress, [has](int needed) { return has >= needed; }));
}

// Rewards that were left from the last day's tasks, whose points still count if it is the same week. After a
// week's end also everything that still waited.
std::vector<Goods::Good> LeftOfWeek(Service& service, const std::string& uid) {
    const Tasks::Over over = Tasks::TakeOver(service, uid, tasks);
    const auto* row = over.time ? WeekOf(service, uid, over.time) : nullptr;
    std::vector<Goods::Good> goods;
    if (!row) return goods;
    int more = 0;
    for (int task : over.done) {
        const auto entry = TaskLists::In(TaskLists::Weekly, task);
        if (!entry) continue;
        goods.push_back({entry->type, entry->config, entry->num});
        more += entry->points;
    }
    if (Periods::Of(Weekly, over.time) == Periods::Of(Weekly, service.Now())) {
        Periods::Add(service, uid, points, Weekly, more);
        return goods;
    }
    const int has = static_cast<int>(Periods::Number(service, uid, points, Weekly, over.time)) + more;
    for (int box : Claims::Left(service, uid, boxes, ReachedBoxes(*row, has), Weekly, over.time))
        std::ranges::copy(Goods::DrawBox(row->TaskProgressBox.at(static_cast<size_t>(box))),
                          std::back_inserter(goods));
    for (const GameOfWeek& game : WeeklyGame::All())
        if (game.id == row->ID && game.left)
            std::ranges::copy(game.left(service, uid, game.id, over.time), std::back_inserter(goods));
    return goods;
}

bool IsOfWeek(const GiftpackConfigRow& pack) {
    return std::ranges::any_of(WeeklyActivityConfig::Instance->rowList(), [&](auto& row) {
        return std::ranges::find(row.GiftpackID, pack.ID) != row.GiftpackID.end();
    });
}

S2C_OpenWeeklyActivityView ViewOf(Service& service, const std::string& uid) {
    S2C_OpenWeeklyActivityView view;
    view.rtCode = ApiMessage::Success;
    view.weeklyActivityID = -1;
    const auto* row = WeekOf(service, uid);
    if (!row) return view;
    HandOutToday(service, uid);
    view.weeklyActivityID = row->ID;
    view.endTime = Calendar::Find(service, uid, page)->end;
    view.curExp = Points(service, uid);
    view.boxStateArray = Claims::States(service, uid, boxes, ReachedBoxes(*row, view.curExp),
                                        static_cast<int>(row->TaskProgress.size()), Weekly);
    view.weeklyTaskData = Tasks::DataOf(Tasks::Of(service, uid, tasks));
    for (const S2C_DailyTaskData& task : view.weeklyTaskData)
        view.weeklyTaskRepeatNum.push_back(task.isReceive);
    for (const S2C_GiftPackData& pack : Packs::Of(service, uid)) {
        if (std::ranges::find(row->GiftpackID, pack.gifpackID) != row->GiftpackID.end())
            view.weeklyGiftpackData.push_back(pack);
    }
    return view;
}

void TellView(Service& service, Session& session) {
    S2C_OpenWeeklyActivityView view;
    Answer(service, session, view, [&] { view = ViewOf(service, session.uid); });
}
void TellGame(Service& service, Session& session) {
    const int id = GameOfThisWeek(service, session.uid);
    for (const GameOfWeek& game : WeeklyGame::All())
        if (game.id == id) game.tell(service, session);
}

void OnOpenView(Service& service, Session& session, const C2S_OpenWeeklyActivityView&) {
    TellView(service, session);
}

void OnGetBoxes(Service& service, Session& session, const C2S_WeeklyActivityGetExpReward&) {
    S2C_OpenBox goods;
    const bool isOpened = Answer(service, session, goods, [&] {
        const auto& row = OpenRow(service, session.uid);
        const int reached = ReachedBoxes(row, Points(service, session.uid));
        for (int box : Claims::TakeAll(service, session.uid, boxes, reached, Weekly)) {
            const int id = row.TaskProgressBox.at(static_cast<size_t>(box));
            Goods::Add(goods, Packs::OpenOrWorth(service, session.uid, id));
        }
    });
    TellView(service, session);
    if (isOpened) Goods::TellBalances(service, session, goods);
}

void OnPlay(Service& service, Session& session, const C2S_WeeklyGamePlay&) { TellGame(service, session); }

const MessageHandler openView(&OnOpenView), getBoxes(&OnGetBoxes), play(&OnPlay);
const TaskRewards::List list({.type = TaskLists::ClaimWeekly, .take = &TakeTask, .onTaken = &TellView});
const Tasks::Due due(&HandOutToday);
const LoginHearer game(&TellGame);  // for the mark that boxes wait there
const Leftovers::Left left(&LeftOfWeek);
const Packs::PackRule packs({.isAbout = &IsOfWeek,
                             .isOpen =
                                 [](Service& service, const std::string& uid, const GiftpackConfigRow& pack) {
                                     const auto* row = WeekOf(service, uid);
                                     return row && std::ranges::find(row->GiftpackID, pack.ID) !=
                                                       row->GiftpackID.end();
                                 },
                             .period = Weekly});
const LoginPart ofWeek([](Service& service, const std::string& uid, S2C_Login& login) {
    service.Step([&] { login.weeklyActivityData = ViewOf(service, uid); });
});

}  // namespace

int GameOfThisWeek(Service& service, const std::string& uid) {
    const auto* row = WeekOf(service, uid);
    return row ? row->ID : -1;
}

void NeedGame(Service& service, const std::string& uid, int id) {
    if (GameOfThisWeek(service, uid) != id) throw Refused{ApiMessage::NotOpen};
}

void TellWon(const Session& session, const S2C_OpenBox& goods, int paidMaterial, int paid) {
    S2C_OpenBoxCustom won;
    won.rtCode = ApiMessage::Success;
    ListGoods(goods, won);
    if (paid > 0) {
        won.typeArray.push_back(paidMaterial);
        won.configArray.push_back("");
        won.numArray.push_back(-paid);
    }
    Tell(session, won);
}

}  // namespace vobrk
