#include "service/kit/AccountSettings.h"

#include <chrono>
#include <cstdio>
#include <stdexcept>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "game/config/tables/Properties.h"
#include "game/protocol/messages/LoginMessages.h"
#include "service/Collections.h"

namespace vobrk {

namespace {

constexpr const char* address = "^^account.json";

constexpr std::pair<const char*, GoodsType> kinds[] = {
    {"heroes", GoodsType::Character}, {"cards", GoodsType::Card},        {"head", GoodsType::Head},
    {"frame", GoodsType::HeadFrame},  {"title", GoodsType::Title},       {"emoji", GoodsType::Emoji},
    {"ship", GoodsType::ShipEffect},  {"birth", GoodsType::BirthEffect}, {"trail", GoodsType::TrailEffect}};

// The time at noon of a day like "2026-01-12".
int64_t TimeOf(const std::string& date) {
    constexpr int64_t hour = 3'600'000;
    int year = 0;
    unsigned month = 0, day = 0;
    const bool isRead = std::sscanf(date.c_str(), "%d-%u-%u", &year, &month, &day) == 3;
    const std::chrono::year_month_day known{std::chrono::year(year), std::chrono::month(month),
                                            std::chrono::day(day)};
    if (!isRead || !known.ok()) throw std::runtime_error("no date: " + date);
    return std::chrono::sys_days(known).time_since_epoch().count() * 24 * hour + 12 * hour;
}

AccountSettings Read() {
    const auto text = AssetPackage::Default().Load<TextAsset>(address);
    const Json all = Json::Parse(text->text, address);
    AccountSettings settings;
    for (auto [key, kind] : kinds) {
        const int type = static_cast<int>(kind);
        const Json& owned = all["_start"][key];
        if (owned.Is(Json::Kind::Text)) {
            settings.start.push_back({type, owned.Text(), 1});
        } else {
            for (const Json& one : owned.Items()) settings.start.push_back({type, one.Text(), 1});
        }
    }
    auto number = [](const Json& value) { return static_cast<int>(value.Whole()); };
    auto listed = [&](const Json& goods) {
        std::vector<Goods::Good> list;
        for (const Json& good : goods.Items())
            list.push_back({number(good.Items().at(0)), "", number(good.Items().at(1))});
        return list;
    };
    auto goods = [&](const Json& letter) { return listed(letter["goods"]); };
    const Json& transfer = all["_transfer"];
    settings.transfer = {
        number(transfer["orange"]), number(transfer["purple"]), number(transfer["skins"]), {}};
    for (const Json& box : transfer["boxes"].Items()) settings.transfer.boxes.push_back(listed(box));
    for (const Json& code : all["_codes"].Items())
        settings.codes.push_back(
            {code["code"].Text(), code["title"].Text(), code["text"].Text(), goods(code)});
    for (const Json& mail : all["_mails"].Items()) {
        AccountSettings::Letter& letter = settings.letters.emplace_back();
        letter.day = number(mail["day"]);
        letter.isAfterRun = mail.Find("after") != nullptr;
        letter.title = mail["title"].Text();
        letter.text = mail["text"].Text();
        letter.goods = goods(mail);
    }
    settings.begins = TimeOf(all["_calendar_begins"].Text());
    for (const Json& event : all["_calendar"].Items()) {
        const Json& page = event["page"];
        settings.events.push_back(
            {page.Is(Json::Kind::Text) ? page.Text() : std::to_string(page.Whole()), event["name"].Text(),
             event["for"].Text() == "all", number(event["first"]),
             event.Find("last") ? number(event["last"]) : AccountSettings::Event::forEver});
    }
    return settings;
}

bool IsInTables(int type, const std::string& config) {
    bool isKnown = GoodsType{type} == GoodsType::Character && PropertyConfig::Instance->ContainsKey(config);
    EachCollection([&](GoodsType kind, auto& table, auto) {
        if (kind == GoodsType{type}) isKnown = table.ContainsKey(config);
    });
    return isKnown;
}

}  // namespace

const AccountSettings& AccountSettings::Get() {
    static const AccountSettings none;
    if (!AssetPackage::Default().ContainsLocation(address)) return none;
    static const AccountSettings settings = Read();
    return settings;
}

void GiveWhatAllOwn(Service& service, const std::string& uid) {
    const S2C_Login profile = service.profiles.Of(uid);
    for (auto& [type, config, num] : AccountSettings::Get().start) {
        if (IsInTables(type, config) && !Goods::IsOwned(profile, type, config))
            Goods::Give(service, uid, type, config, num);
    }
}

}  // namespace vobrk
