#pragma once
#include <algorithm>

#include "engine/base/TypeName.h"
#include "game/protocol/BaseProtocol.h"

namespace vobrk {

// An array of records of whatever class.
class RecordList {
public:
    virtual ~RecordList() = default;
    virtual std::string_view TypeName() const = 0;
    virtual size_t Size() const = 0;
    virtual BaseProtocol& At(size_t index) = 0;
    virtual BaseProtocol& Add() = 0;
    virtual void Clear() = 0;
    // Makes room for so many, but takes no more than 16 bytes of memory for each that is left to read.
    virtual void Reserve(size_t count, size_t bytesLeft) = 0;
};

template <class T>
class RecordListOf : public RecordList {
public:
    explicit RecordListOf(std::vector<T>& records) : records(records) {}
    std::string_view TypeName() const override { return vobrk::TypeName<T>(); }
    size_t Size() const override { return records.size(); }
    BaseProtocol& At(size_t index) override { return records[index]; }
    BaseProtocol& Add() override { return records.emplace_back(); }
    void Clear() override { records.clear(); }
    void Reserve(size_t count, size_t bytesLeft) override {
        records.reserve(std::min(count, bytesLeft * 16 / sizeof(T)));
    }

private:
    std::vector<T>& records;
};

// Walks over the fields of a message in the order in which they travel. What to do with
// them, writing, reading or printing, is said once for all messages.
class FieldVisitor {
public:
    virtual ~FieldVisitor() = default;

    virtual void Visit(const char* /*name*/, bool& /*value*/) {}
    virtual void Visit(const char* /*name*/, uint8_t& /*value*/) {}
    virtual void Visit(const char* /*name*/, int16_t& /*value*/) {}
    virtual void Visit(const char* /*name*/, int32_t& /*value*/) {}
    virtual void Visit(const char* /*name*/, int64_t& /*value*/) {}
    virtual void Visit(const char* /*name*/, BaseProtocol::String& /*value*/) {}
    virtual void Visit(const char* /*name*/, BaseProtocol::Secret& /*value*/) {}
    virtual void Visit(const char* /*name*/, BaseProtocol::Bytes& /*value*/) {}
    virtual void Visit(const char* /*name*/, BaseProtocol::Ints& /*value*/) {}
    virtual void Visit(const char* /*name*/, BaseProtocol::Longs& /*value*/) {}
    virtual void Visit(const char* /*name*/, BaseProtocol::Strings& /*value*/) {}
    virtual void Visit(const char* /*name*/, BaseProtocol& /*record*/) {}
    virtual void Visit(const char* /*name*/, RecordList&& /*records*/) {}

    template <std::derived_from<BaseProtocol> T>
    void Visit(const char* name, std::vector<T>& records) {
        Visit(name, RecordListOf<T>(records));
    }
};

}  // namespace vobrk
