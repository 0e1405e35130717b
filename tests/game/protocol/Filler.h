#pragma once
#include <random>

#include "game/protocol/FieldVisitor.h"

namespace vobrk {

// Gives every field of a message some value; the same seed gives the same ones. Texts and
// lists are sometimes absent and sometimes empty.
class Filler : public FieldVisitor {
public:
    explicit Filler(unsigned seed, int maxRecords = 2) : random(seed), maxRecords(maxRecords) {}
    using FieldVisitor::Visit;

    void Visit(const char*, bool& value) override { value = Draw(2) == 1; }
    void Visit(const char*, uint8_t& value) override { value = static_cast<uint8_t>(random()); }
    void Visit(const char*, int16_t& value) override { value = static_cast<int16_t>(random()); }
    void Visit(const char*, int32_t& value) override { value = static_cast<int32_t>(random()); }
    void Visit(const char*, int64_t& value) override {
        value = static_cast<int64_t>(random()) << 32 | random();
    }
    void Visit(const char*, BaseProtocol::String& value) override { value = Words(); }
    void Visit(const char*, BaseProtocol::Secret& value) override { value = "hidden"; }
    void Visit(const char*, BaseProtocol::Bytes& value) override { Fill(value); }
    void Visit(const char*, BaseProtocol::Ints& value) override { Fill(value); }
    void Visit(const char*, BaseProtocol::Longs& value) override { Fill(value); }
    void Visit(const char*, BaseProtocol::Strings& value) override {
        Size(value);
        for (auto& element : value) element = Words();
    }
    void Visit(const char*, BaseProtocol& record) override { record.Fields(*this); }
    void Visit(const char*, RecordList&& records) override {
        records.Clear();
        for (int count = Draw(maxRecords + 1); count > 0; count--) records.Add().Fields(*this);
    }

private:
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
    template <class T>
    void Fill(Nullable<std::vector<T>>& list) {
        Size(list);
        for (T& element : list) element = static_cast<T>(Draw(100000));
    }

    std::mt19937 random;
    int maxRecords;
};

}  // namespace vobrk
