#include "engine/base/Protocol16.h"

#include <array>
#include <bit>
#include <limits>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/base/Utf8.h"

namespace vobrk {

namespace {

// A list that no reader could take is refused by its writer, with nothing written.
constexpr size_t LongestShortCount = std::numeric_limits<int16_t>::max();

template <class Unsigned>
void WriteNumber(StreamBuffer& dout, Unsigned value) {
    std::array<uint8_t, sizeof value> bytes;
    for (size_t i = 0; i < sizeof value; i++)
        bytes[i] = static_cast<uint8_t>(value >> (8 * (sizeof value - 1 - i)));
    dout.Write(bytes);
}

template <class Unsigned>
Unsigned ReadNumber(StreamBuffer& din) {
    std::array<uint8_t, sizeof(Unsigned)> bytes;
    int count = din.Read(bytes);
    if (count != 0 && count != sizeof(Unsigned)) throw std::runtime_error("the data end inside a number");
    Unsigned value = 0;
    for (uint8_t byte : bytes) value = static_cast<Unsigned>(value << 8 | byte);
    return value;
}

// The count of a list whose elements take at least `elementSize` bytes each; -1: no list.
int CheckedCount(const StreamBuffer& din, int64_t count, int elementSize) {
    if (count < -1 || count > din.Left() / elementSize) {
        throw std::runtime_error(Text("a count of {0} with {1} bytes left", count, din.Left()));
    }
    return static_cast<int>(count);
}

template <class List, class ReadElement>
List ReadList(StreamBuffer& din, int count, ReadElement read) {
    if (count < 0) return nullptr;
    typename std::vector<typename List::value_type> list;
    list.reserve(count);
    for (int i = 0; i < count; i++) list.push_back(read(din));
    return list;
}

}  // namespace

void Protocol16::SerializeByte(StreamBuffer& dout, uint8_t value) { dout.WriteByte(value); }
void Protocol16::SerializeBoolean(StreamBuffer& dout, bool value) { dout.WriteByte(value ? 1 : 0); }
void Protocol16::SerializeShort(StreamBuffer& dout, int16_t value) { WriteNumber<uint16_t>(dout, value); }
void Protocol16::SerializeInteger(StreamBuffer& dout, int32_t value) { WriteNumber<uint32_t>(dout, value); }
void Protocol16::SerializeLong(StreamBuffer& dout, int64_t value) { WriteNumber<uint64_t>(dout, value); }
void Protocol16::SerializeFloat(StreamBuffer& dout, float value) {
    WriteNumber(dout, std::bit_cast<uint32_t>(value));
}
void Protocol16::SerializeDouble(StreamBuffer& dout, double value) {
    WriteNumber(dout, std::bit_cast<uint64_t>(value));
}

void Protocol16::SerializeString(StreamBuffer& dout, const String& value) {
    if (value.IsNull()) return SerializeShort(dout, -1);
    if (value.size() > LongestShortCount) {
        throw std::length_error(Text(
            "Strings that exceed a UTF8-encoded byte-length of 32767 (short.MaxValue) are not supported. "
            "Yours is: {0}",
            value.size()));
    }
    SerializeShort(dout, static_cast<int16_t>(value.size()));
    dout.Write({reinterpret_cast<const uint8_t*>(value.data()), value.size()});
}

void Protocol16::SerializeByteArray(StreamBuffer& dout, const Bytes& value) {
    SerializeByteArraySegment(dout, value, 0, static_cast<int>(value.size()));
}

void Protocol16::SerializeByteArraySegment(StreamBuffer& dout, const Bytes& value, int offset, int count) {
    if (value.IsNull()) return SerializeInteger(dout, -1);
    if (offset < 0 || count < 0 || static_cast<size_t>(offset) + count > value.size()) {
        throw std::out_of_range("a segment outside its bytes");
    }
    SerializeInteger(dout, count);
    dout.Write({value.data() + offset, static_cast<size_t>(count)});
}

void Protocol16::SerializeIntArrayOptimized(StreamBuffer& dout, const Ints& value) {
    if (value.IsNull()) return SerializeInteger(dout, -1);
    SerializeInteger(dout, static_cast<int32_t>(value.size()));
    for (int32_t element : value) SerializeInteger(dout, element);
}

void Protocol16::SerializeLongArray(StreamBuffer& dout, const Longs& value) {
    if (value.IsNull()) return SerializeLong(dout, -1);
    SerializeLong(dout, static_cast<int64_t>(value.size()));
    for (int64_t element : value) SerializeLong(dout, element);
}

void Protocol16::SerializeStringArray(StreamBuffer& dout, const Strings& value) {
    if (value.IsNull()) return SerializeShort(dout, -1);
    if (value.size() > LongestShortCount) throw std::length_error(Text("a list of {0} texts", value.size()));
    SerializeShort(dout, static_cast<int16_t>(value.size()));
    for (const String& element : value) SerializeString(dout, element);
}

uint8_t Protocol16::DeserializeByte(StreamBuffer& din) { return static_cast<uint8_t>(din.ReadByte()); }
bool Protocol16::DeserializeBoolean(StreamBuffer& din) { return din.ReadByte() != 0; }
int16_t Protocol16::DeserializeShort(StreamBuffer& din) {
    return static_cast<int16_t>(ReadNumber<uint16_t>(din));
}
int32_t Protocol16::DeserializeInteger(StreamBuffer& din) {
    return static_cast<int32_t>(ReadNumber<uint32_t>(din));
}
int64_t Protocol16::DeserializeLong(StreamBuffer& din) {
    return static_cast<int64_t>(ReadNumber<uint64_t>(din));
}
float Protocol16::DeserializeFloat(StreamBuffer& din) {
    return std::bit_cast<float>(ReadNumber<uint32_t>(din));
}
double Protocol16::DeserializeDouble(StreamBuffer& din) {
    return std::bit_cast<double>(ReadNumber<uint64_t>(din));
}

Protocol16::String Protocol16::DeserializeString(StreamBuffer& din) {
    int count = CheckedCount(din, DeserializeShort(din), 1);
    if (count < 0) return nullptr;
    std::string text(count, '\0');
    if (count > 0) din.Read({reinterpret_cast<uint8_t*>(text.data()), text.size()});
    return IsUtf8(text) ? std::move(text) : RepairedUtf8(text);
}

Protocol16::Bytes Protocol16::DeserializeByteArray(StreamBuffer& din) {
    int count = CheckedCount(din, DeserializeInteger(din), 1);
    if (count < 0) return nullptr;
    std::vector<uint8_t> bytes(count);
    if (count > 0) din.Read(bytes);
    return bytes;
}

Protocol16::Ints Protocol16::DeserializeIntArray(StreamBuffer& din) {
    return ReadList<Ints>(din, CheckedCount(din, DeserializeInteger(din), 4), DeserializeInteger);
}

Protocol16::Longs Protocol16::DeserializeLongArray(StreamBuffer& din) {
    return ReadList<Longs>(din, CheckedCount(din, DeserializeLong(din), 8), DeserializeLong);
}

Protocol16::Strings Protocol16::DeserializeStringArray(StreamBuffer& din) {
    return ReadList<Strings>(din, CheckedCount(din, DeserializeShort(din), 2), DeserializeString);
}

}  // namespace vobrk
