#pragma once
#include <string>

namespace vobrk {

// What the server's return codes mean; every reply starts with one.
class ApiMessage {
public:
    static constexpr int Success = 2001, HasNoName = 2002, WrongChannel = 3002, WrongRequest = 4001,
                         WrongKind = 4002, HasBegun = 4003, NoSuchRoom = 4004, WrongName = 4005,
                         NameIsTaken = 4006, NoSuchPlayer = 4007, AreFriends = 4008, IsOffline = 4009,
                         NoDiamonds = 4010, WrongHeroLevel = 4011, IsOneself = 4012, WrongTicket = 4013,
                         WrongAddress = 4014, WrongPassword = 4015, AddressIsTaken = 4016, WrongLogin = 4017,
                         IsBound = 4018, PlaysElsewhere = 4019, ForbiddenName = 4020, NoTalentPoints = 4021,
                         TalentIsFull = 4022, NeedsOtherTalents = 4025, TalentsConflict = 4026,
                         HasNoSkin = 4028, HasSkin = 4029, NotDone = 4032, WrongIdentity = 4036,
                         ClosedForMinors = 4037, NeedsIdentity = 4038, Taken = 4042, NotReached = 4043,
                         NothingToTake = 4044, SignedToday = 4045, AllSigned = 4046, WrongBoxLevel = 4049,
                         WrongAttribute = 4050, AttributeIsFull = 4051, NoAttributePoints = 4052,
                         NotEnough = 4053, NoMoreTalentPoints = 4054, HeroIsLocked = 4055,
                         NoSuchTalentPage = 4056, TalentPageIsLocked = 4057, NotOpen = 4060,
                         NoSuchCode = 4061, CodeIsUsed = 4062, NoneLeft = 4064, NeedsPrivilege = 4069,
                         NoLegendsLeft = 4071, NoEpicsLeft = 4072, NoSkinsLeft = 4073, NotOffered = 4074,
                         NotYet = 4075, WasExchanged = 4076, LetterIsTooOld = 4077, NotForSale = 4078,
                         HasEffect = 4079, NoSuchFriend = 4080, NoRefreshLeft = 4081, NoSuchInviter = 4082,
                         JoinedTeam = 4083, CreatedTeam = 4084, IsInOtherTeam = 4085, WasReset = 4086,
                         TeamIsFull = 4088, TooManyTries = 4089, RoomIsFull = 4090, PlaysOtherVersion = 4091,
                         ServerFault = 5001, CantStore = 5002, UnknownAccount = 5005;

    // For a code that is not listed, the localisation term of its text.
    static std::string apiMessage(int key);
};

}  // namespace vobrk
