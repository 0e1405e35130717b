#include "service/Profiles.h"

#include <nlohmann/json.hpp>

#include "game/config/Heroes.h"
#include "game/protocol/MessageClass.h"
#include "game/protocol/messages/LoginMessages.h"

namespace vobrk {

namespace {

using nlohmann::json;

// Messages are stored by the names of their fields, so that accounts stay readable when messages change.
json Write(const MessageClass& messageClass, BaseProtocol& message);
void Read(const MessageClass& messageClass, BaseProtocol& message, const json& from);

struct Writer {
    json& to;

    template <std::integral Number>
    void operator()(Number& value) {
        to = value;
    }
    void operator()(const BaseProtocol::String& text) {
        if (!text.IsNull()) to = static_cast<const std::string&>(text);
    }
    template <class T>
    void operator()(const Nullable<std::vector<T>>& list) {
        if (!list.IsNull()) to = json::array();
        for (const T& element : list) Writer{to.emplace_back()}(element);
    }
    void operator()(const MessageClass& recordClass, BaseProtocol& record) {
        to = Write(recordClass, record);
    }
    void operator()(const MessageClass& recordClass, void* records) {
        to = json::array();
        for (size_t i = 0; i < recordClass.list.size(records); i++) {
            to.push_back(Write(recordClass, recordClass.list.at(records, i)));
        }
    }
};

struct Reader {
    const json& from;

    template <std::integral Number>
    void operator()(Number& value) {
        value = from.get<Number>();
    }
    void operator()(BaseProtocol::String& text) {
        text = from.is_null() ? BaseProtocol::String() : from.get<std::string>();
    }
    template <class T>
    void operator()(Nullable<std::vector<T>>& list) {
        list = from.is_null() ? Nullable<std::vector<T>>() : std::vector<T>(from.size());
        for (size_t i = 0; i < list.size(); i++) Reader{from[i]}(list[i]);
    }
    void operator()(const MessageClass& recordClass, BaseProtocol& record) {
        Read(recordClass, record, from);
    }
    void operator()(const MessageClass& recordClass, void* records) {
        recordClass.list.clear(records);
        for (const json& one : from) Read(recordClass, recordClass.list.add(records), one);
    }
};

json Write(const MessageClass& messageClass, BaseProtocol& message) {
    json all = json::object();
    for (auto& field : messageClass.fields) field.Visit(message, Writer{all[std::string(field.name)]});
    return all;
}

void Read(const MessageClass& messageClass, BaseProtocol& message, const json& from) {
    for (auto& field : messageClass.fields) {
        auto stored = from.find(std::string(field.name));
        if (stored != from.end()) field.Visit(message, Reader{*stored});
    }
}

const MessageClass& Class() { return MessageClass::Find(S2C_Login::Code); }

S2C_Login NewProfile() {
    S2C_Login profile;
    profile.realType = 2;
    // Accounts that are older than the tutorial and the prologue aren't sent there.
    profile.isFinishGuide = true;
    profile.isProloguesuccess = true;
    profile.lobbyUISettingType = 1;
    profile.hunterLevel = 1;
    for (auto& [index, hero] : Heroes::characterIndexConfigDic) {
        auto& role = profile.roleData.emplace_back();
        role.role = hero;
        role.roleLevel = index == 0 ? 0 : -1;
    }
    profile.weaponSerialize = "1^";
    profile.unlockItem = std::vector<int>();
    profile.passSpecialGameTypeTime = {0, 0};
    return profile;
}

// Each part of an answer asks for the same account again, and parsing is most of the work. So the last one is
// kept.
const json& Parse(const std::string& text) {
    thread_local std::string parsed;
    thread_local json fields;
    if (text != parsed) {
        fields = json::parse(text);
        parsed = text;
    }
    return fields;
}

}  // namespace

Profiles::Profiles(Database& database) : database(database) {
    database.Prepare([this] {
        this->database.Run("CREATE TABLE IF NOT EXISTS profiles(uid TEXT PRIMARY KEY, fields TEXT)");
        this->database.Run(
            "CREATE TABLE IF NOT EXISTS numbers(uid TEXT, name TEXT, value INTEGER, PRIMARY KEY(uid, name))");
    });
}

S2C_Login Profiles::Of(const std::string& uid) {
    S2C_Login profile = NewProfile();
    auto rows = database.Run("SELECT fields FROM profiles WHERE uid = ?", {uid});
    if (!rows.empty()) Read(Class(), profile, Parse(rows[0].Text(0)));
    return profile;
}

void Profiles::Change(const std::string& uid, const std::function<void(S2C_Login&)>& change) {
    database.Step([&] {
        S2C_Login profile = Of(uid), fresh = NewProfile();
        change(profile);
        json fields = Write(Class(), profile);
        const json usual = Write(Class(), fresh);
        for (auto& [name, value] : usual.items()) {
            if (fields[name] == value) fields.erase(name);
        }
        database.Run("INSERT OR REPLACE INTO profiles VALUES(?, ?)",
                     {uid, fields.dump(-1, ' ', false, json::error_handler_t::replace)});
    });
}

int64_t Profiles::Number(const std::string& uid, const std::string& name) {
    auto rows = database.Run("SELECT value FROM numbers WHERE uid = ? AND name = ?", {uid, name});
    return rows.empty() ? 0 : rows[0].Number(0);
}

void Profiles::SetNumber(const std::string& uid, const std::string& name, int64_t value) {
    database.Run("INSERT OR REPLACE INTO numbers VALUES(?, ?, ?)", {uid, name, value});
}

}  // namespace vobrk
