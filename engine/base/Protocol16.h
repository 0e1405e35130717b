#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Nullable.h"
#include "engine/base/StreamBuffer.h"

namespace vobrk {

// The one byte layout of everything sent or stored: values one after the other, big-endian, untagged.
//
// At the end of the data, readers return an empty value (255 for a byte, true for a bool), since messages may
// lack their last fields; StreamBuffer::IsCut tells whether that has happened. Data that end inside a value,
// and counts that the bytes left cannot hold, are refused with an exception before anything is allocated.
class Protocol16 {
public:
    using String = Nullable<std::string>;
    using Bytes = Nullable<std::vector<uint8_t>>;
    using Ints = Nullable<std::vector<int32_t>>;
    using Longs = Nullable<std::vector<int64_t>>;
    using Strings = Nullable<std::vector<String>>;

    static void SerializeByte(StreamBuffer& dout, uint8_t value);
    static void SerializeBoolean(StreamBuffer& dout, bool value);
    static void SerializeShort(StreamBuffer& dout, int16_t value);
    static void SerializeInteger(StreamBuffer& dout, int32_t value);
    static void SerializeLong(StreamBuffer& dout, int64_t value);
    static void SerializeFloat(StreamBuffer& dout, float value);
    static void SerializeDouble(StreamBuffer& dout, double value);
    static void SerializeString(StreamBuffer& dout, const String& value);  // at most 32,767 bytes
    static void SerializeByteArray(StreamBuffer& dout, const Bytes& value);
    static void SerializeByteArraySegment(StreamBuffer& dout, const Bytes& value, int offset, int count);
    static void SerializeIntArrayOptimized(StreamBuffer& dout, const Ints& value);
    static void SerializeLongArray(StreamBuffer& dout, const Longs& value);
    static void SerializeStringArray(StreamBuffer& dout, const Strings& value);

    static uint8_t DeserializeByte(StreamBuffer& din);
    static bool DeserializeBoolean(StreamBuffer& din);
    static int16_t DeserializeShort(StreamBuffer& din);
    static int32_t DeserializeInteger(StreamBuffer& din);
    static int64_t DeserializeLong(StreamBuffer& din);
    static float DeserializeFloat(StreamBuffer& din);
    static double DeserializeDouble(StreamBuffer& din);
    static String DeserializeString(StreamBuffer& din);
    static Bytes DeserializeByteArray(StreamBuffer& din);
    static Ints DeserializeIntArray(StreamBuffer& din);
    static Longs DeserializeLongArray(StreamBuffer& din);
    static Strings DeserializeStringArray(StreamBuffer& din);
};

}  // namespace vobrk
