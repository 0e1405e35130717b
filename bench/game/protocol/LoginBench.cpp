#include <benchmark/benchmark.h>

#include <cstring>

#include "game/protocol/messages/LoginMessages.h"
#include "tests/game/protocol/Filler.h"

using namespace vobrk;

namespace {

// An account that has played for years: hundreds of cards, materials and mails.
const S2C_Login& FullAccount() {
    static const S2C_Login login = [] {
        S2C_Login account;
        Filler filler(1, 12);
        filler.Fill(account);
        auto extend = [&](auto& records, size_t count) {
            records.resize(count);
            for (auto& record : records) filler.Fill(record);
        };
        extend(account.roleData, 15);
        extend(account.newCardDataArray, 400);
        extend(account.materialData, 300);
        extend(account.mail, 100);
        extend(account.achievementData, 200);
        extend(account.relicData, 100);
        return account;
    }();
    return login;
}

std::vector<uint8_t> Encoded() {
    StreamBuffer out;
    FullAccount().Encode(out);
    return out.ToArray();
}

void Encode(benchmark::State& state) {
    size_t size = Encoded().size();
    for (auto _ : state) {
        StreamBuffer out;
        FullAccount().Encode(out);
        benchmark::DoNotOptimize(out.ToArray());
    }
    state.SetBytesProcessed(state.iterations() * size);
}
BENCHMARK(Encode);

void Decode(benchmark::State& state) {
    std::vector<uint8_t> bytes = Encoded();
    for (auto _ : state) {
        StreamBuffer in(bytes);
        S2C_Login login;
        login.Decode(in);
        benchmark::DoNotOptimize(login.rtCode);
    }
    state.SetBytesProcessed(state.iterations() * bytes.size());
}
BENCHMARK(Decode);

// What moving as many bytes costs at least.
void Copy(benchmark::State& state) {
    std::vector<uint8_t> bytes = Encoded();
    for (auto _ : state) {
        std::vector<uint8_t> copy(bytes);
        benchmark::DoNotOptimize(copy.data());
        benchmark::ClobberMemory();
    }
    state.SetBytesProcessed(state.iterations() * bytes.size());
    state.counters["bytes"] = static_cast<double>(bytes.size());
}
BENCHMARK(Copy);

}  // namespace
