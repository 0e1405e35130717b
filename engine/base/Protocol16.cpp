#include "engine/base/Protocol16.h"

#include <bit>
#include <cstring>
#include <limits>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/base/Utf8.h"

namespace vobrk {

namespace {

// A writer refuses a list that no reader could take, before it writes anything.
constexpr size_t LongestShortCount = std::numeric_limits<int16_t>::max();

// Between the processor's byte order and that of the stream.
template <class Unsigned>
Unsigned BigEndian(Unsigned value) {
    if constexpr (std::endian::native == std::endian::big) return value;
    if constexpr (sizeof value == 2) return __builtin_bswap16(value);
    if constexpr (sizeof value == 4) return __builtin_bswap32(value);
    if constexpr (sizeof value == 8) return __builtin_bswap64(value);
}

template <class Unsigned>
void WriteNumber(StreamBuffer& dout, Unsigned value) {
    value = BigEndian(value);
    dout.Write({reinterpret_cast<const uint8_t*>(&value), sizeof value});
}

template <class Unsigned>
Unsigned ReadNumber(StreamBuffer& din) {
    if (din.Left() < static_cast<int>(sizeof(Unsigned))) {
        if (din.Left() > 0) throw std::runtime_error("the data end inside a number");
        din.ReadByte();  // the stream notes that it was cut
        return 0;
    }
    Unsigned value;
    std::memcpy(&value, din.GetBufferAndAdvance(sizeof value).data(), sizeof value);
    return BigEndian(value);
}

// The count of a list whose elements take at least `elementSize` bytes each; -1: no list.
int CheckedCount(const StreamBuffer& din, int64_t count, int elementSize) {
    if (count < -1 || count > din.Left() || count * elementSize > din.Left()) {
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
    std::span<uint8_t> bytes = din.GetBufferAndAdvance(count);
    std::string_view text(reinterpret_cast<char*>(bytes.data()), bytes.size());
    if (!IsUtf8(text)) return RepairedUtf8(text);
    return std::string(text);
}

Protocol16::Bytes Protocol16::DeserializeByteArray(StreamBuffer& din) {
    int count = CheckedCount(din, DeserializeInteger(din), 1);
    if (count < 0) return nullptr;
    std::span<uint8_t> bytes = din.GetBufferAndAdvance(count);
    return std::vector<uint8_t>(bytes.begin(), bytes.end());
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
