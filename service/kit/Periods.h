#pragma once
#include <string>

#include "service/Service.h"

// Days begin at six in the morning by the clock of UTC+8, weeks on Mondays. The modes that one plays for a
// place have weeks of their own: the tower's ends on Friday at six, the others' on Thursday at three in the
// afternoon.
namespace vobrk::Periods {

enum Period { Ever, Daily, Weekly, UntilFriday, UntilThursday };

int64_t Of(Period period, int64_t now);  // its number; times are Unix milliseconds
int64_t EndOf(Period period, int64_t now);

// Counters of an account that are 0 again with the next day or week. A name goes with one kind of period.
//     if (Periods::Add(service, uid, "videos", Periods::Daily) > 3) throw Refused{noneLeft};
int64_t Number(Service& service, const std::string& uid, const std::string& name, Period period);
// What it was at an earlier time, unless it has begun anew since.
int64_t Number(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t time);
void SetNumber(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t value);
// Those of names like that, but for some. '*' stands for anything.
void Forget(Service& service, const std::string& uid, const std::string& names, const std::string& butFor);
int64_t Add(Service& service, const std::string& uid, const std::string& name, Period period, int64_t by = 1);

}  // namespace vobrk::Periods
