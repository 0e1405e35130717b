#include "game/protocol/BaseProtocol.h"

#include <limits>
#include <stdexcept>

#include "engine/base/Text.h"
#include "game/protocol/FieldVisitor.h"

namespace vobrk {

namespace {

class Writer : public FieldVisitor {
public:
    explicit Writer(StreamBuffer& dout) : dout(dout) {}

    void Visit(const char*, bool& value) override { Protocol16::SerializeBoolean(dout, value); }
    void Visit(const char*, uint8_t& value) override { Protocol16::SerializeByte(dout, value); }
    void Visit(const char*, int16_t& value) override { Protocol16::SerializeShort(dout, value); }
    void Visit(const char*, int32_t& value) override { Protocol16::SerializeInteger(dout, value); }
    void Visit(const char*, int64_t& value) override { Protocol16::SerializeLong(dout, value); }
    void Visit(const char*, BaseProtocol::String& value) override {
        Protocol16::SerializeString(dout, value);
    }
    void Visit(const char*, BaseProtocol::Secret& value) override {
        Protocol16::SerializeString(dout, value);
    }
    void Visit(const char*, BaseProtocol::Bytes& value) override {
        Protocol16::SerializeByteArray(dout, value);
    }
    void Visit(const char*, BaseProtocol::Ints& value) override {
        Protocol16::SerializeIntArrayOptimized(dout, value);
    }
    void Visit(const char*, BaseProtocol::Longs& value) override {
        Protocol16::SerializeLongArray(dout, value);
    }
    void Visit(const char*, BaseProtocol::Strings& value) override {
        Protocol16::SerializeStringArray(dout, value);
    }
    void Visit(const char*, BaseProtocol& record) override { record.Encode(dout); }
    void Visit(const char* name, RecordList&& records) override {
        if (records.Size() > static_cast<size_t>(std::numeric_limits<int16_t>::max())) {
            throw std::length_error(Text("{0}: {1} records", name, records.Size()));
        }
        Protocol16::SerializeShort(dout, static_cast<int16_t>(records.Size()));
        for (size_t i = 0; i < records.Size(); i++) records.At(i).Encode(dout);
    }

private:
    StreamBuffer& dout;
};

class Reader : public FieldVisitor {
public:
    explicit Reader(StreamBuffer& din) : din(din) {}

    void Visit(const char*, bool& value) override { value = Protocol16::DeserializeBoolean(din); }
    void Visit(const char*, uint8_t& value) override { value = Protocol16::DeserializeByte(din); }
    void Visit(const char*, int16_t& value) override { value = Protocol16::DeserializeShort(din); }
    void Visit(const char*, int32_t& value) override { value = Protocol16::DeserializeInteger(din); }
    void Visit(const char*, int64_t& value) override { value = Protocol16::DeserializeLong(din); }
    void Visit(const char*, BaseProtocol::String& value) override {
        value = Protocol16::DeserializeString(din);
    }
    void Visit(const char*, BaseProtocol::Secret& value) override {
        value = Protocol16::DeserializeString(din);
    }
    void Visit(const char*, BaseProtocol::Bytes& value) override {
        value = Protocol16::DeserializeByteArray(din);
    }
    void Visit(const char*, BaseProtocol::Ints& value) override {
        value = Protocol16::DeserializeIntArray(din);
    }
    void Visit(const char*, BaseProtocol::Longs& value) override {
        value = Protocol16::DeserializeLongArray(din);
    }
    void Visit(const char*, BaseProtocol::Strings& value) override {
        value = Protocol16::DeserializeStringArray(din);
    }
    void Visit(const char*, BaseProtocol& record) override { record.Decode(din); }
    void Visit(const char* name, RecordList&& records) override {
        records.Clear();
        int count = Protocol16::DeserializeShort(din);
        // A record may lack its last fields, but not all: a false count makes no more records than there are
        // bytes.
        if (count < 0) throw std::runtime_error(Text("{0}: {1} records", name, count));
        records.Reserve(count, din.Left());
        for (int i = 0; i < count; i++) {
            if (din.Left() == 0) throw std::runtime_error(Text("{0}: {1} of {2} records", name, i, count));
            records.Add().Decode(din);
        }
    }

private:
    StreamBuffer& din;
};

class Printer : public FieldVisitor {
public:
    Printer(std::string& text, int tabCount) : text(text), tabCount(tabCount), tabs(tabCount, '\t') {}

    void Visit(const char* name, bool& value) override { Line(name, "bool", value ? "True" : "False"); }
    void Visit(const char* name, uint8_t& value) override { Line(name, "byte", Text("{0}", value)); }
    void Visit(const char* name, int16_t& value) override { Line(name, "short", Text("{0}", value)); }
    void Visit(const char* name, int32_t& value) override { Line(name, "int", Text("{0}", value)); }
    void Visit(const char* name, int64_t& value) override { Line(name, "long", Text("{0}", value)); }
    void Visit(const char* name, BaseProtocol::String& value) override { Line(name, "string", value); }
    void Visit(const char* name, BaseProtocol::Secret&) override { Line(name, "string", ""); }
    void Visit(const char* name, BaseProtocol::Bytes& value) override { List(name, "byte", value); }
    void Visit(const char* name, BaseProtocol::Ints& value) override { List(name, "int", value); }
    void Visit(const char* name, BaseProtocol::Longs& value) override { List(name, "long", value); }
    void Visit(const char* name, BaseProtocol::Strings& value) override { List(name, "string", value); }
    void Visit(const char* name, BaseProtocol& record) override {
        Line(name, record.Name(), Text("\n{0}\n", record.ToString(tabCount + 1)));
    }
    void Visit(const char* name, RecordList&& records) override {
        Count(name, records.TypeName(), records.Size());
        for (size_t i = 0; i < records.Size(); i++) text += records.At(i).ToString(tabCount + 1) + "\n";
    }

private:
    void Line(std::string_view name, std::string_view type, std::string_view value) {
        text += Text("{0}变量名：{1}   变量类型：{2}    变量值：{3}\n", tabs, Declared(name), type, value);
    }
    void Count(std::string_view name, std::string_view type, size_t count) {
        text += Text("{0}变量名：{1}   变量类型：{2}[]    数量：{3}\n", tabs, Declared(name), type, count);
    }
    template <class T>
    void List(std::string_view name, std::string_view type, const std::vector<T>& list) {
        Count(name, type, list.size());
        for (const T& element : list) text += Text("{0}\t{1}\n", tabs, element);
    }
    // A name that the language keeps for itself is declared with an underscore behind it.
    static std::string_view Declared(std::string_view name) {
        if (name.ends_with('_')) name.remove_suffix(1);
        return name;
    }

    std::string& text;
    int tabCount;
    std::string tabs;
};

}  // namespace

// The one field list serves all three, so it can't be const; only the reader changes anything.
void BaseProtocol::Encode(StreamBuffer& dout) const {
    Writer writer(dout);
    const_cast<BaseProtocol*>(this)->Fields(writer);
}

void BaseProtocol::Decode(StreamBuffer& din) {
    Reader reader(din);
    Fields(reader);
}

std::string BaseProtocol::ToString(int tabCount) const {
    std::string text = Text("{0}协议名：{1}  协议序号：{2}\n", std::string(tabCount, '\t'), Name(), code());
    Printer printer(text, tabCount);
    const_cast<BaseProtocol*>(this)->Fields(printer);
    return text;
}

}  // namespace vobrk
