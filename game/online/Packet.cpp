#include "game/online/Packet.h"

#include <stdexcept>

#include "engine/base/Protocol16.h"
#include "engine/base/Text.h"

namespace vobrk {

namespace {

constexpr int deepest = 8;  // tables inside tables

// Everything is written as the number of its alternative in Value, then itself.

void WriteText(StreamBuffer& out, const std::string& text) { Protocol16::SerializeString(out, text); }
void WriteTable(StreamBuffer& out, const Hashtable& table);

struct Writer {
    StreamBuffer& out;
    void operator()(std::monostate) {}
    void operator()(bool value) { Protocol16::SerializeBoolean(out, value); }
    void operator()(uint8_t value) { Protocol16::SerializeByte(out, value); }
    void operator()(int16_t value) { Protocol16::SerializeShort(out, value); }
    void operator()(int32_t value) { Protocol16::SerializeInteger(out, value); }
    void operator()(int64_t value) { Protocol16::SerializeLong(out, value); }
    void operator()(const std::string& value) { WriteText(out, value); }
    void operator()(const std::vector<uint8_t>& value) { Protocol16::SerializeByteArray(out, value); }
    void operator()(const std::vector<int32_t>& value) { Protocol16::SerializeIntArrayOptimized(out, value); }
    void operator()(const std::vector<std::string>& value) {
        Protocol16::SerializeStringArray(
            out, Protocol16::Strings(std::vector<Protocol16::String>(value.begin(), value.end())));
    }
    void operator()(const Hashtable& value) { WriteTable(out, value); }
};

void WriteValue(StreamBuffer& out, const Value& value) {
    out.WriteByte(static_cast<uint8_t>(value.index()));
    std::visit(Writer{out}, static_cast<const Value::variant&>(value));
}

void WriteTable(StreamBuffer& out, const Hashtable& table) {
    Protocol16::SerializeInteger(out, static_cast<int>(table.size()));
    for (auto& [key, value] : table) {
        WriteValue(out, key.code < 0 ? Value(key.name) : Value(static_cast<uint8_t>(key.code)));
        WriteValue(out, value);
    }
}

// Repairing a broken text makes it longer, maybe too long to be sent on.
std::string Sendable(std::string text) {
    if (text.size() > INT16_MAX) throw std::runtime_error("a broken text");
    return text;
}

Hashtable ReadTable(StreamBuffer& in, int depth);

Value ReadValue(StreamBuffer& in, int depth) {
    switch (int kind = in.ReadByte()) {
        case 0:
            return {};
        case 1:
            return Protocol16::DeserializeBoolean(in);
        case 2:
            return Protocol16::DeserializeByte(in);
        case 3:
            return Protocol16::DeserializeShort(in);
        case 4:
            return Protocol16::DeserializeInteger(in);
        case 5:
            return Protocol16::DeserializeLong(in);
        case 6:
            return Sendable(Protocol16::DeserializeString(in));
        case 7:
            return std::vector<uint8_t>(Protocol16::DeserializeByteArray(in));
        case 8:
            return std::vector<int32_t>(Protocol16::DeserializeIntArray(in));
        case 9: {
            auto texts = Protocol16::DeserializeStringArray(in);
            std::vector<std::string> all;
            for (auto& text : texts) all.push_back(Sendable(text));
            return all;
        }
        case 10:
            return ReadTable(in, depth + 1);
        default:
            throw std::runtime_error(Text("a value of kind {0}", kind));
    }
}

Hashtable ReadTable(StreamBuffer& in, int depth) {
    if (depth > deepest) throw std::runtime_error("tables too deep inside tables");
    Hashtable table;
    for (int left = Protocol16::DeserializeInteger(in); left > 0 && !in.IsCut(); left--) {
        Value key = ReadValue(in, depth);
        if (auto* code = std::get_if<uint8_t>(&key)) {
            table[*code] = ReadValue(in, depth);
        } else if (auto* name = std::get_if<std::string>(&key)) {
            table[*name] = ReadValue(in, depth);
        } else {
            throw std::runtime_error("a key that is neither code nor name");
        }
    }
    return table;
}

}  // namespace

std::vector<uint8_t> Packet::Encode() const {
    StreamBuffer out;
    out.WriteByte(static_cast<uint8_t>(kind));
    out.WriteByte(code);
    if (kind == Kind::Response) {
        Protocol16::SerializeShort(out, returnCode);
        WriteText(out, message);
    }
    WriteTable(out, parameters);
    return out.ToArray();
}

Packet Packet::Decode(std::vector<uint8_t> bytes) {
    StreamBuffer in(std::move(bytes));
    Packet packet;
    packet.kind = static_cast<Kind>(in.ReadByte());
    if (packet.kind > Kind::Event) throw std::runtime_error("no packet");
    packet.code = Protocol16::DeserializeByte(in);
    if (packet.kind == Kind::Response) {
        packet.returnCode = Protocol16::DeserializeShort(in);
        packet.message = Protocol16::DeserializeString(in);
    }
    packet.parameters = ReadTable(in, 0);
    if (in.IsCut() || in.Left() > 0) throw std::runtime_error("a packet of the wrong length");
    return packet;
}

}  // namespace vobrk
