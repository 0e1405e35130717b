#pragma once
#include <functional>
#include <string>
#include <vector>

namespace vobrk {

// A page of the activity hub. Tables, tasks and servers know it by its number. A few numbers have no page.
struct HubPage {
    const char* layout = "";
    const char* mark = "";                  // its name in the tree of red marks
    const char* rule = "";                  // a key of CommonRuleConfig
    std::function<bool()> isOpen = {};      // for this account, now; empty: always
    std::vector<int> (*money)() = nullptr;  // balances shown above it

    static const HubPage& Of(int number);
    bool Exists() const { return *layout; }
};

// An entry below a tab of the hub.
struct HubEntry {
    enum Tab { Anniversary, Activities, Welfare, Daily };

    int page;
    std::string name;
    int exchange = 0;  // a key of TaskConfig

    static std::vector<HubEntry> In(int tab);  // also those that are closed now
    bool IsOpen() const;
    std::string Rule() const;
    std::vector<int> Money() const;
};

}  // namespace vobrk
