#pragma once
#include <string>

#include "game/config/Periods.h"
#include "service/Service.h"

namespace vobrk::Periods {

// Counters of an account that start from 0 with the next day or week. Always use a name with the same kind of
// period.
//     if (Periods::Add(service, uid, "videos", Periods::Daily) > 3) throw Refused{ApiMessage::NoneLeft};
int64_t Number(Service& service, const std::string& uid, const std::string& name, Period period);
// The number at an earlier time, unless a later period has begun to count since.
int64_t Number(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t time);
void SetNumber(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t value);
void SetNumber(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t value, int64_t time);
int64_t Add(Service& service, const std::string& uid, const std::string& name, Period period, int64_t by = 1);
// Deletes everything whose name has the number of an earlier round, claims and tasks as well: before 13 that
// is "season 12 shop".
void ForgetBefore(Service& service, const std::string& uid, const std::string& name, int round);

}  // namespace vobrk::Periods
