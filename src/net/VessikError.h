#pragma once

#include "core/Namespaces.h"
#include "engine/base/EnumNames.h"

namespace Corvane::Falvora::Services {

/// Why the game server refused something. The last three are the client's own:
/// no connection or no readable answer, a broken connection, too many attempts to sign in.
enum class VessikError : int {
    ServerIsOnMaintenance = -99,
    UserIsUsedOnAnotherAccount = -10,
    Unknown = 0,
    InvalidMessageFormat = 1,
    InvalidCommand = 2,
    Unauthorized = 3,
    InvalidAuthorizationToken = 4,
    UserDoesNotExist = 5,
    InvalidEncryption = 6,
    EncryptionRequired = 7,
    TickTimeoutError = 8,
    CannotEquipGadget = 10,
    CannotEquipCamouflage = 11,
    CannotEquipWeapon = 12,
    NameDidNotChanged = 13,
    CannotSaveKit = 14,
    CannotSaveItemBeacuseYouHaveNotThis = 15,
    CannotConnectRoom = 20,
    CannotLeaveRoom = 21,
    CannotChangeCharacter = 22,
    CannotCompleteRound = 23,
    CannotCommitAction = 24,
    CannotCallRoomEvent = 25,
    CannotRoomLoad = 26,
    CannotRoomAction = 27,
    CannotUseItem = 28,
    CannotRoomCreate = 29,
    CannotRoomList = 30,
    CannotRoomSelectTeam = 31,
    RoomRequiresLevel = 32,
    WeaponPickFailed = 33,
    FailedToJoinRoom = 34,
    CannotRoomUserAbuse = 35,
    AdvertisingError = 40,
    AdvertisingMaxViews = 41,
    AdvertisingChestError = 42,
    AdvertisingNotStarted = 43,
    AdvertisingStartedToEarly = 44,
    CannotGiveDailyBonus = 50,
    CannotGiveDailyBonusAdvert = 51,
    PushSubscription = 60,
    ClanCreateUserInClan = 70,
    FailJoinClan = 71,
    FailInviteClan = 72,
    FailLeaveClan = 73,
    FailKickUserClan = 74,
    FailChangeRoleClan = 75,
    FailSetMessageClan = 76,
    FailSendChatClan = 77,
    ClanSendApplicationError = 79,
    UserIsAlreadyInClan = 80,
    ClanRejectUserError = 81,
    ClanNameError = 84,
    FailToFindUser = 90,
    CannotPurchase = 100,
    SameNameProvided = 133,
    CanNotOpenChest = 190,
    CannotSendChatMessage = 200,
    CannotChatMuteUser = 201,
    CannotChatUnmuteUser = 203,
    CannotUpgradeWeapon = 220,
    CannotUpgradeArmor = 221,
    QuestRewardError = 250,
    LeaderboardUserError = 261,
    LeaderboardPageError = 262,
    LeaderboardSeasonError = 263,
    RespawnNotAllowed = 271,
    InviteHasBeenSent = 302,
    PlayerNotFound = 400,
    InvalidClientVersion = 404,
    UserInBlockList = 500,
    ClanCreateCantCreate = 701,
    ClanCreateInvalidParams = 702,
    ClanCreateTagExist = 703,
    ClanCreateError = 704,
    UserNotInRoom = 1000,
    RoomNotFound = 1001,
    RoomNotAvailable = 2100,
    GameSearchTimeout = 2107,
    RoomCreationError = 2108,
    RoomDoubleCall = 2109,
    RoomEventUserAbsent = 2501,
    RoomEventTargetAbsent = 2502,
    RoomEventNotAvailable = 2503,
    ConnectionError = 9998,
    ReadWriteError = 9999,
    AuthenticationAttemptsExceeded = 10001
};

/// Who waits for an answer of the game server waits in vain after these.
constexpr bool LosesAnswers(VessikError code) {
    using enum VessikError;
    return code == ReadWriteError || code == ConnectionError || code == UserIsUsedOnAnotherAccount ||
           code == InvalidAuthorizationToken || code == AuthenticationAttemptsExceeded;
}

}  // namespace Corvane::Falvora::Services

template <>
struct Kite::EnumMembers<Corvane::Falvora::Services::VessikError> {
    static EnumTable Read() {
        using enum Corvane::Falvora::Services::VessikError;
        return ReadEnumTable<
            ServerIsOnMaintenance, UserIsUsedOnAnotherAccount, Unknown, InvalidMessageFormat, InvalidCommand,
            Unauthorized, InvalidAuthorizationToken, UserDoesNotExist, InvalidEncryption, EncryptionRequired,
            TickTimeoutError, CannotEquipGadget, CannotEquipCamouflage, CannotEquipWeapon, NameDidNotChanged,
            CannotSaveKit, CannotSaveItemBeacuseYouHaveNotThis, CannotConnectRoom, CannotLeaveRoom,
            CannotChangeCharacter, CannotCompleteRound, CannotCommitAction, CannotCallRoomEvent, CannotRoomLoad,
            CannotRoomAction, CannotUseItem, CannotRoomCreate, CannotRoomList, CannotRoomSelectTeam, RoomRequiresLevel,
            WeaponPickFailed, FailedToJoinRoom, CannotRoomUserAbuse, AdvertisingError, AdvertisingMaxViews,
            AdvertisingChestError, AdvertisingNotStarted, AdvertisingStartedToEarly, CannotGiveDailyBonus,
            CannotGiveDailyBonusAdvert, PushSubscription, ClanCreateUserInClan, FailJoinClan, FailInviteClan,
            FailLeaveClan, FailKickUserClan, FailChangeRoleClan, FailSetMessageClan, FailSendChatClan,
            ClanSendApplicationError, UserIsAlreadyInClan, ClanRejectUserError, ClanNameError, FailToFindUser,
            CannotPurchase, SameNameProvided, CanNotOpenChest, CannotSendChatMessage, CannotChatMuteUser,
            CannotChatUnmuteUser, CannotUpgradeWeapon, CannotUpgradeArmor, QuestRewardError, LeaderboardUserError,
            LeaderboardPageError, LeaderboardSeasonError, RespawnNotAllowed, InviteHasBeenSent, PlayerNotFound,
            InvalidClientVersion, UserInBlockList, ClanCreateCantCreate, ClanCreateInvalidParams, ClanCreateTagExist,
            ClanCreateError, UserNotInRoom, RoomNotFound, RoomNotAvailable, GameSearchTimeout, RoomCreationError,
            RoomDoubleCall, RoomEventUserAbsent, RoomEventTargetAbsent, RoomEventNotAvailable, ConnectionError,
            ReadWriteError, AuthenticationAttemptsExceeded>();
    }
};
