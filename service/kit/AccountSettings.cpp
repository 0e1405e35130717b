#include "service/kit/AccountSettings.h"

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"

namespace vobrk {

namespace {

constexpr const char* address = "^^account.json";

constexpr std::pair<const char*, int> kinds[] = {{"heroes", 8}, {"cards", 7},  {"head", 24},
                                                 {"frame", 25}, {"title", 41}, {"emoji", 34},
                                                 {"ship", 21},  {"birth", 22}, {"trail", 33}};

AccountSettings Read() {
    const auto text = AssetPackage::Default().Load<TextAsset>(address);
    const Json all = Json::Parse(text->text, address);
    AccountSettings settings;
    for (auto [key, type] : kinds) {
        const Json& owned = all["_start"][key];
        if (owned.Is(Json::Kind::Text)) {
            settings.start.push_back({type, owned.Text(), 1});
        } else {
            for (const Json& one : owned.Items()) settings.start.push_back({type, one.Text(), 1});
        }
    }
    auto number = [](const Json& value) { return static_cast<int>(value.Whole()); };
    for (const Json& mail : all["_mails"].Items()) {
        AccountSettings::Letter& letter = settings.letters.emplace_back();
        letter.day = number(mail["day"]);
        letter.isAfterRun = mail.Find("after") != nullptr;
        letter.title = mail["title"].Text();
        letter.text = mail["text"].Text();
        for (const Json& good : mail["goods"].Items())
            letter.goods.push_back({number(good.Items().at(0)), "", number(good.Items().at(1))});
    }
    for (const Json& event : all["_calendar"].Items()) {
        const Json& page = event["page"];
        settings.events.push_back({page.Is(Json::Kind::Text) ? page.Text() : std::to_string(page.Whole()),
                                   event["name"].Text(), event["for"].Text() == "all", number(event["first"]),
                                   number(event["last"])});
    }
    return settings;
}

}  // namespace

const AccountSettings& AccountSettings::Get() {
    static const AccountSettings none;
    if (!AssetPackage::Default().ContainsLocation(address)) return none;
    static const AccountSettings settings = Read();
    return settings;
}

}  // namespace vobrk
