#include "game/words/FilterSensitiveWords.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kept.h"

namespace vobrk {

namespace {

using Words = std::vector<std::u16string>;

struct State {
    std::unordered_map<char16_t, Words> keyDict;  // by first character, the longest first
};
Kept<State> state{Lifetime::Process};

std::u16string ToUtf16(std::string_view text) {
    auto units = icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(text.size())});
    return {units.getBuffer(), static_cast<size_t>(units.length())};
}

std::string ToUtf8(const std::u16string& text) {
    std::string bytes;
    icu::UnicodeString(text.data(), static_cast<int32_t>(text.size())).toUTF8String(bytes);
    return bytes;
}

std::u16string Lower(std::u16string text) {
    for (char16_t& unit : text) unit = static_cast<char16_t>(u_tolower(unit));
    return text;
}

bool IsStripped(char16_t unit) {
    int8_t type = u_charType(unit);
    return type == U_SURROGATE || type == U_PRIVATE_USE_CHAR || type == U_UNASSIGNED ||
           (unit >= 0x2702 && unit <= 0x27B0);
}

const Words* WordsOf(char16_t first) {
    auto place = state->keyDict.find(first);
    return place == state->keyDict.end() ? nullptr : &place->second;
}

// The length of the longest listed word at this place, or 0.
size_t WordAt(std::u16string_view text, const Words& words) {
    auto word = std::ranges::find_if(words, [text](const auto& one) { return text.starts_with(one); });
    return word == words.end() ? 0 : word->size();
}

}  // namespace

void FilterSensitiveWords::Init() {
    auto list = AssetPackage::Default().Load<TextAsset>("^^filter1.txt");
    std::u16string text = Lower(ToUtf16(list->text));
    state->keyDict.clear();
    for (size_t begin = 0; begin < text.size();) {
        size_t end = std::min(text.find(u'|', begin), text.size());
        if (end > begin) {
            Words& words = state->keyDict[text[begin]];
            std::u16string word = text.substr(begin, end - begin);
            if (std::ranges::find(words, word) == words.end()) words.push_back(word);
        }
        begin = end + 1;
    }
    for (auto& [first, words] : state->keyDict) {
        std::ranges::sort(words, std::greater(), [](const auto& word) { return word.size(); });
    }
}

bool FilterSensitiveWords::IsContainSensitiveWords(std::string_view text) {
    std::u16string lower = Lower(ToUtf16(text));
    for (size_t i = 0; i < lower.size(); i++) {
        const Words* words = WordsOf(lower[i]);
        if (words && WordAt(std::u16string_view(lower).substr(i), *words) > 0) return true;
    }
    return false;
}

std::string FilterSensitiveWords::ChangeToSensitiveWords(std::string_view text) {
    std::u16string cleaned = Lower(ToUtf16(text));
    std::erase_if(cleaned, [](char16_t unit) {
        return std::u16string_view(u"!@#$%^&＆*- ").find(unit) != std::u16string_view::npos ||
               IsStripped(unit);
    });

    std::u16string masked;
    bool isMasked = false, hasKey = false;
    for (size_t i = 0; i < cleaned.size();) {
        const Words* words = WordsOf(cleaned[i]);
        hasKey = hasKey || words;
        size_t length = words ? WordAt(std::u16string_view(cleaned).substr(i), *words) : 0;
        if (length > 0) {
            masked.append(length, u'*');
            isMasked = true;
            i += length;
        } else {
            masked += cleaned[i++];
        }
    }
    if (isMasked || !hasKey) return ToUtf8(masked);
    return std::string(text);
}

std::string FilterSensitiveWords::IsRegex(std::string_view inputContent) {
    std::u16string text = ToUtf16(inputContent);
    std::erase_if(text, IsStripped);
    return ToUtf8(text);
}

}  // namespace vobrk
