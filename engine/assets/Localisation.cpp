#include "engine/assets/Localisation.h"

#include <algorithm>
#include <map>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "engine/base/Kept.h"
#include "engine/base/Log.h"

namespace vobrk {

namespace {

struct Source : Asset {
    explicit Source(Json json) : json(std::move(json)) {}
    Json json;
};

const AssetReader sources{".texts", [](const AssetInfo& info) -> std::shared_ptr<Asset> {
                              return std::make_shared<Source>(Json::Parse(info.Bytes(), info.address));
                          }};

using Texts = std::map<std::string, std::string, std::less<>>;

struct State {
    std::string language = "Chinese";
    std::optional<Texts> texts;

    void AddTexts(const Json& json, Texts& to) const {
        auto& languages = json["languages"].Items();
        auto column = std::ranges::find_if(languages, [this](auto& one) { return one.Text() == language; });
        if (column == languages.end()) return;
        const auto place = static_cast<size_t>(column - languages.begin());
        for (auto& [term, inLanguages] : json["terms"].Fields()) {
            // A broken term doesn't spoil the others.
            Contained("texts", [&] {
                if (inLanguages.Items().size() != languages.size())
                    inLanguages.Fail("one text for each language expected");
                const std::string& text = inLanguages.Items()[place].Text();
                if (!text.empty() && !to.emplace(term, text).second)
                    inLanguages.Fail(term + " is in two files");
            });
        }
    }

    Texts TextsOf(bool isUpdated) const {
        AssetPackage& assets = AssetPackage::Default();
        Texts found;
        for (const AssetInfo* info : assets.WithTag("texts")) {
            if (info->file.extension() != ".texts" || info->stored.empty() == isUpdated) continue;
            Contained("texts", [&] { AddTexts(assets.Load<Source>(info->address)->json, found); });
        }
        return found;
    }
    // Updated files count first. Files that newer content no longer has stay on this device, and their terms
    // may have moved to others.
    void Read() {
        texts = TextsOf(true);
        texts->merge(TextsOf(false));
    }
    std::optional<std::string> Find(std::string_view term) {
        if (!texts) Read();
        auto place = texts->find(term);
        return place == texts->end() ? std::nullopt : std::optional(place->second);
    }
};
Kept<State> state{Lifetime::Process};

}  // namespace

void Localisation::SetLanguage(std::string language) {
    state->language = std::move(language);
    RefreshSources();
}

const std::string& Localisation::Language() { return state->language; }
void Localisation::RefreshSources() { state->texts.reset(); }

void Localisation::SetText(const std::string& term, std::string text) {
    if (!state->texts) state->Read();
    state->texts->insert_or_assign(term, std::move(text));
}

std::optional<std::string> Localisation::Translate(std::string_view term) { return state->Find(term); }

std::optional<std::string> Localisation::TranslateInto(std::string language, std::string_view term) {
    State other;
    other.language = std::move(language);
    return other.Find(term);
}

}  // namespace vobrk
