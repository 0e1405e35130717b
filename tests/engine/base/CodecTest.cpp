#include <gmock/gmock.h>

#include <functional>

#include "engine/base/Protocol16.h"
#include "engine/base/Text.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

std::string Hex(const std::vector<uint8_t>& bytes) {
    std::string text;
    for (uint8_t byte : bytes) text += Text("{0:02X}", byte);
    return text;
}

std::vector<uint8_t> Unhex(const std::string& text) {
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i < text.size(); i += 2) bytes.push_back(std::stoi(text.substr(i, 2), nullptr, 16));
    return bytes;
}

// Encodes, compares, decodes and encodes again, so that null and empty are told apart on the way back too.
template <class T, class Write, class Read>
void ExpectBytes(Write write, Read read, const T& value, const std::string& hex) {
    StreamBuffer out, again;
    write(out, value);
    EXPECT_EQ(Hex(out.ToArray()), hex);
    StreamBuffer in(out.ToArray());
    write(again, read(in));
    EXPECT_EQ(Hex(again.ToArray()), hex);
    EXPECT_EQ(in.Left(), 0);
    EXPECT_FALSE(in.IsCut());
}

using P = Protocol16;

TEST(CodecTest, EveryKindHasItsBytesAndReadsBack) {
    ExpectBytes(P::SerializeShort, P::DeserializeShort, -2, "FFFE");
    ExpectBytes(P::SerializeBoolean, P::DeserializeBoolean, true, "01");
    ExpectBytes(P::SerializeInteger, P::DeserializeInteger, 300, "0000012C");
    ExpectBytes(P::SerializeLong, P::DeserializeLong, 1, "0000000000000001");
    ExpectBytes(P::SerializeFloat, P::DeserializeFloat, -2.5f, "C0200000");
    ExpectBytes(P::SerializeDouble, P::DeserializeDouble, 1.0, "3FF0000000000000");
    ExpectBytes(P::SerializeString, P::DeserializeString, nullptr, "FFFF");
    ExpectBytes(P::SerializeString, P::DeserializeString, "", "0000");
    ExpectBytes(P::SerializeString, P::DeserializeString, "提示", "0006E68F90E7A4BA");
    ExpectBytes(P::SerializeByteArray, P::DeserializeByteArray, nullptr, "FFFFFFFF");
    ExpectBytes(P::SerializeByteArray, P::DeserializeByteArray, P::Bytes(std::vector<uint8_t>()), "00000000");
    ExpectBytes(P::SerializeIntArrayOptimized, P::DeserializeIntArray, P::Ints{1, 2},
                "000000020000000100000002");
    ExpectBytes(P::SerializeIntArrayOptimized, P::DeserializeIntArray, nullptr, "FFFFFFFF");
    ExpectBytes(P::SerializeStringArray, P::DeserializeStringArray, P::Strings{"a", nullptr, ""},
                "0003000161FFFF0000");
    ExpectBytes(P::SerializeLongArray, P::DeserializeLongArray, P::Longs{5},
                "00000000000000010000000000000005");
    ExpectBytes(P::SerializeLongArray, P::DeserializeLongArray, nullptr, "FFFFFFFFFFFFFFFF");

    StreamBuffer segment;
    P::SerializeByteArraySegment(segment, P::Bytes{7, 8, 9}, 1, 2);
    EXPECT_EQ(Hex(segment.ToArray()), "000000020809");
}

TEST(CodecTest, TheLongestTextFitsAndALongerOneWritesNothing) {
    StreamBuffer out;
    P::SerializeString(out, std::string(32767, 'a'));
    EXPECT_EQ(out.Length(), 32769);
    EXPECT_THROW(P::SerializeString(out, std::string(32768, 'a')), std::length_error);
    EXPECT_EQ(out.Length(), 32769);
}

TEST(CodecTest, MissingValuesReadAsEmptyAndAreNoticed) {
    StreamBuffer in;
    EXPECT_EQ(P::DeserializeByte(in), 255);
    EXPECT_TRUE(P::DeserializeBoolean(in));
    EXPECT_EQ(P::DeserializeLong(in), 0);
    EXPECT_EQ(P::DeserializeFloat(in), 0);
    EXPECT_FALSE(P::DeserializeString(in).IsNull());
    P::Longs none = P::DeserializeLongArray(in);
    EXPECT_TRUE(none.empty() && !none.IsNull());
    EXPECT_TRUE(in.IsCut());
}

TEST(CodecTest, RefusesWhatTheBytesCannotHold) {
    struct Case {
        const char* hex;
        std::function<void(StreamBuffer&)> read;
    };
    const Case cases[] = {
        {"000001", P::DeserializeInteger},
        {"FFFE", P::DeserializeString},
        {"000361", P::DeserializeString},
        {"7FFFFFFF", P::DeserializeByteArray},
        {"0000000300000001", P::DeserializeIntArray},
        {"7FFFFFFFFFFFFFFF", P::DeserializeLongArray},
        {"20000000000000000000000000000000", P::DeserializeLongArray},  // times 8 it would wrap to 0
        {"FFFFFFFFFFFFFFFE", P::DeserializeLongArray},
        {"7FFF0000", P::DeserializeStringArray},
    };
    for (const Case& bad : cases) {
        StreamBuffer in(Unhex(bad.hex));
        EXPECT_THROW(bad.read(in), std::runtime_error) << bad.hex;
    }
}

TEST(CodecTest, BrokenTextIsRepaired) {
    struct Case {
        const char *hex, *text;
    };
    const Case cases[] = {
        {"000361FF62", "a\uFFFDb"},           {"0004E68F90E7", "提\uFFFD"},  // cut character
        {"0003EDA080", "\uFFFD\uFFFD\uFFFD"},                                // surrogate
        {"0002C080", "\uFFFD\uFFFD"},                                        // overlong
        {"0004F09F9841", "\uFFFDA"},
    };
    for (const Case& broken : cases) {
        StreamBuffer in(Unhex(broken.hex));
        EXPECT_EQ(P::DeserializeString(in), broken.text) << broken.hex;
    }
}

TEST(StreamBufferTest, MovesInsideItsDataAndGrowsByDoubling) {
    StreamBuffer stream;
    EXPECT_TRUE(stream.ToArray().empty());
    EXPECT_EQ(stream.GetBuffer().size(), 0u);
    P::SerializeInteger(stream, 66);
    P::SerializeString(stream, "abc");
    EXPECT_EQ(stream.GetBuffer().size(), 16u);

    EXPECT_EQ(stream.Seek(9, StreamBuffer::Origin::Begin), 9);
    EXPECT_THROW(stream.Seek(1, StreamBuffer::Origin::End), std::invalid_argument);
    EXPECT_TRUE(stream.ToArrayFromPos().empty());
    stream.SetLength(6);
    EXPECT_EQ(stream.Position(), 6);
    stream.Seek(0, StreamBuffer::Origin::Begin);
    EXPECT_THROW(stream.Seek(-1, StreamBuffer::Origin::Current), std::invalid_argument);
    stream.SetPosition(8);
    EXPECT_EQ(stream.Length(), 8);
    stream.GetBufferAndAdvance(1)[0] = 7;
    EXPECT_EQ(stream.ToArray().back(), 7);

    StreamBuffer five({1, 2, 3, 4, 5});
    for (int i = 0; i < 3; i++) five.ReadByte();
    five.Compact();
    EXPECT_EQ(five.Position(), 0);
    EXPECT_THAT(five.ToArray(), ElementsAre(4, 5));
    five.Seek(2, StreamBuffer::Origin::Begin);
    EXPECT_EQ(five.ReadByte(), -1);
}

}  // namespace
