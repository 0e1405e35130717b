#include "game/online/Packet.h"

#include <gtest/gtest.h>

#include "game/online/AuthenticationValues.h"

using namespace vobrk;

namespace {

TEST(PacketTest, CarriesEveryKindOfValueAndRefusesAnythingElse) {
    Packet packet{Packet::Kind::Response, 226, {}, -3, "提 why"};
    packet.parameters = {{uint8_t{1}, Value()},
                         {uint8_t{255}, true},
                         {"byte", uint8_t{200}},
                         {"short", int16_t{-2}},
                         {"int", INT32_MIN},
                         {"long", INT64_MAX},
                         {"text", "ж"},
                         {"bytes", std::vector<uint8_t>{0, 255}},
                         {"ints", std::vector<int>{-1}},
                         {"texts", std::vector<std::string>{"", "a"}},
                         {"table", Hashtable{{"inside", Hashtable{{"deeper", 7}}}}}};
    std::vector<uint8_t> bytes = packet.Encode();
    Packet read = Packet::Decode(bytes);
    EXPECT_EQ(read.parameters, packet.parameters);
    EXPECT_TRUE(read.kind == packet.kind && read.code == 226 && read.returnCode == -3);
    EXPECT_EQ(read.message, packet.message);

    for (size_t length = 0; length < bytes.size(); length++) {
        EXPECT_THROW(Packet::Decode({bytes.begin(), bytes.begin() + length}), std::runtime_error) << length;
    }
    bytes.push_back(0);
    EXPECT_THROW(Packet::Decode(bytes), std::runtime_error);
    Hashtable deep;
    for (int i = 0; i < 100; i++) deep = {{"in", deep}};
    EXPECT_THROW(Packet::Decode(Packet{Packet::Kind::Event, 1, deep}.Encode()), std::runtime_error);
}

TEST(AuthenticationValuesTest, WritesItsKeysInOrderAndEscaped) {
    AuthenticationValues values;
    values.SetKeyValueToDic("nickname", "a b&提");
    values.SetKeyValueToDic("uid", "1");
    values.SetKeyValueToDic("nickname", "c d");
    values.RefreshAuthParameter();
    values.RefreshAuthParameter();
    EXPECT_EQ(values.AuthGetParameters, "nickname=c%20d&uid=1");
    EXPECT_THROW(values.GetValue("email"), std::out_of_range);
}

}  // namespace
