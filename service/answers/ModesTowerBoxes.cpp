// The boxes of the tower and the deep dark, which wait for the best floor of a period.
#include <algorithm>

#include "service/answers/ModesTower.h"
#include "service/kit/Answer.h"
#include "service/kit/Claims.h"

namespace vobrk {

namespace Climbs {

namespace {

using Periods::Ever;

template <class Climb>
std::string BoxesOf() {
    return Text("{0} boxes", Climb::name);
}

template <class Climb>
int ReachedAt(Service& service, const std::string& uid, int64_t time) {
    const int64_t best = Periods::Number(service, uid, Best<Climb>().name, Climb::period, time);
    return static_cast<int>(std::ranges::count_if(RowAt<Climb>(time).*Climb::floors,
                                                  [best](int floor) { return floor <= best; }));
}

template <class Climb>
std::vector<int> States(Service& service, const std::string& uid) {
    const int64_t now = service.Now();
    return Claims::States(service, uid, BoxesOf<Climb>(), ReachedAt<Climb>(service, uid, now),
                          static_cast<int>(RowAt<Climb>(now).NewTreasureConfig.size()), Climb::period);
}

template <class Climb>
void OnAskBoxes(Service& service, Session& session, const typename Climb::AskBoxes&) {
    typename Climb::Boxes reply;
    reply.rtCode = ApiMessage::Success;
    reply.levelTreasureArray = RowAt<Climb>(service.Now()).NewTreasureConfig;
    reply.levelTreasureIsOpenArray = States<Climb>(service, session.uid);
    Tell(session, reply);
}

template <class Climb>
void OnOpenBox(Service& service, Session& session, const typename Climb::OpenBox& request) {
    typename Climb::Opened reply;
    const bool isOpened = Answer(service, session, reply, [&] {
        const std::vector<int>& boxes = RowAt<Climb>(service.Now()).NewTreasureConfig;
        const auto box = std::ranges::find(boxes, request.levelOpenTreasure);
        if (box == boxes.end()) throw Refused{ApiMessage::WrongRequest};
        Claims::Take(service, session.uid, BoxesOf<Climb>(), static_cast<int>(box - boxes.begin()),
                     ReachedAt<Climb>(service, session.uid, service.Now()), Climb::period);
        reply.itemData = Goods::Open(service, session.uid, *box);
        reply.levelAllTreasureOpenArray = States<Climb>(service, session.uid);
    });
    if (isOpened) Goods::TellBalances(service, session, reply.itemData);
}

template <class Climb>
std::vector<Goods::Good> LeftOfPeriod(Service& service, const std::string& uid) {
    const int64_t time = Periods::Number(service, uid, Best<Climb>().since, Ever);
    if (time == 0 || Periods::Of(Climb::period, time) == Periods::Of(Climb::period, service.Now())) return {};
    std::vector<Goods::Good> goods;
    for (int place : Claims::TakeLeft(service, uid, BoxesOf<Climb>(), ReachedAt<Climb>(service, uid, time),
                                      Climb::period, time))
        std::ranges::copy(Goods::DrawBox(RowAt<Climb>(time).NewTreasureConfig.at(static_cast<size_t>(place))),
                          std::back_inserter(goods));
    return goods;
}

const MessageHandler towerBoxes(&OnAskBoxes<Tower>), openTowerBox(&OnOpenBox<Tower>),
    darkBoxes(&OnAskBoxes<DeepDark>), openDarkBox(&OnOpenBox<DeepDark>);
const Leftovers::Left leftOfTower(&LeftOfPeriod<Tower>), leftOfDark(&LeftOfPeriod<DeepDark>);

}  // namespace

}  // namespace Climbs

}  // namespace vobrk
