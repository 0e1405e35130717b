#pragma once
#include <random>

#include "game/protocol/MessageClass.h"

namespace vobrk {

// Gives every field of a message some value; the same seed gives the same ones. Texts and
// lists are sometimes absent and sometimes empty.
class Filler {
public:
    explicit Filler(unsigned seed, int maxRecords = 2) : random(seed), maxRecords(maxRecords) {}

    void Fill(BaseProtocol& message) { Fill(MessageClass::Find(message.code()), message); }

    void operator()(bool& value) { value = Draw(2) == 1; }
    void operator()(uint8_t& value) { value = static_cast<uint8_t>(random()); }
    void operator()(int16_t& value) { value = static_cast<int16_t>(random()); }
    void operator()(int32_t& value) { value = static_cast<int32_t>(random()); }
    void operator()(int64_t& value) { value = static_cast<int64_t>(random()) << 32 | random(); }
    void operator()(BaseProtocol::String& value) { value = Words(); }
    void operator()(BaseProtocol::Secret& value) { value = "hidden"; }
    void operator()(BaseProtocol::Strings& value) {
        Size(value);
        for (auto& element : value) element = Words();
    }
    template <class T>
    void operator()(Nullable<std::vector<T>>& list) {
        Size(list);
        for (T& element : list) element = static_cast<T>(Draw(100000));
    }
    void operator()(const MessageClass& recordClass, BaseProtocol& record) { Fill(recordClass, record); }
    void operator()(const MessageClass& recordClass, void* records) {
        recordClass.list.clear(records);
        for (int count = Draw(maxRecords + 1); count > 0; count--)
            Fill(recordClass, recordClass.list.add(records));
    }

private:
    void Fill(const MessageClass& messageClass, BaseProtocol& message) {
        for (auto& field : messageClass.fields) field.Visit(message, *this);
    }

    int Draw(int count) { return static_cast<int>(random() % count); }

    BaseProtocol::String Words() {
        switch (Draw(5)) {
            case 0:
                return nullptr;
            case 1:
                return "";
            case 2:
                return "霜 ❄ 🐉";
            default:
                return "10000" + std::to_string(Draw(100));
        }
    }

    template <class T>
    void Size(Nullable<std::vector<T>>& list) {
        int size = Draw(5) - 1;
        if (size < 0) {
            list = nullptr;
        } else {
            list = std::vector<T>(size);
        }
    }

    std::mt19937 random;
    int maxRecords;
};

}  // namespace vobrk
