#include "services/application/ErrorReportService.h"

#include <algorithm>

#include "core/UiPanel.h"
#include "core/contexts/LevelLoadingUtils.h"
#include "data/DisplayTexts.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/platform/IDevice.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora {

/// What the game server's errors are called in the translations.
struct ErrorText {
    VessikError code;
    const char* term;
    bool isPlain = false;  // says enough without code and reason
};

static const ErrorText* FindErrorText(VessikError code) {
    using enum VessikError;
    constexpr bool Plain = true;
    static constexpr ErrorText Known[] = {
        {ServerIsOnMaintenance, "ServerOnMaintenance", Plain},
        {UserIsUsedOnAnotherAccount, "AlreadyAuthorized", Plain},
        {InvalidMessageFormat, "InvalidCommand"},
        {InvalidCommand, "InvalidCommand"},
        {Unauthorized, "Unauthorized", Plain},
        {InvalidAuthorizationToken, "Authorization", Plain},
        {UserDoesNotExist, "UserDoesntExist", Plain},
        {InvalidEncryption, "TransmissionFailed", Plain},
        {EncryptionRequired, "TransmissionFailed", Plain},
        {TickTimeoutError, "TickTimeout", Plain},
        {CannotEquipGadget, "CannotEquipGadget"},
        {CannotEquipCamouflage, "CannotEquipCamouflage"},
        {CannotEquipWeapon, "CannotEquipWeapon"},
        {NameDidNotChanged, "CannotChangeName"},
        {CannotSaveKit, "CannotSaveKit"},
        {CannotSaveItemBeacuseYouHaveNotThis, "CannotSaveItem", Plain},
        {CannotConnectRoom, "CannotConnectRoom"},
        {CannotLeaveRoom, "CannotLeaveRoom"},
        {CannotChangeCharacter, "CannotChangeCharacter"},
        {CannotCompleteRound, "InvalidBattleState"},
        {CannotCommitAction, "InvalidBattleState"},
        {CannotCallRoomEvent, "InvalidBattleState"},
        {CannotRoomLoad, "InvalidBattleState"},
        {CannotRoomAction, "InvalidBattleState"},
        {CannotUseItem, "InvalidBattleState"},
        {CannotRoomCreate, "InvalidBattleState"},
        {CannotRoomList, "InvalidBattleState"},
        {CannotRoomSelectTeam, "InvalidBattleState"},
        {RoomRequiresLevel, "InvalidBattleState"},
        {WeaponPickFailed, "InvalidBattleState"},
        {FailedToJoinRoom, "InvalidBattleState"},
        {CannotRoomUserAbuse, "InvalidBattleState", Plain},
        {AdvertisingError, "Advertisement"},
        {AdvertisingMaxViews, "MaximumAdvertisementReached", Plain},
        {AdvertisingChestError, "Advertisement"},
        {AdvertisingNotStarted, "Advertisement"},
        {AdvertisingStartedToEarly, "Advertisement"},
        {CannotGiveDailyBonus, "CannotGiveDailyBonus"},
        {CannotGiveDailyBonusAdvert, "CannotGiveAdditionalReward"},
        {PushSubscription, "PushSubscribtion"},
        {ClanCreateUserInClan, "AlreadyInClan", Plain},
        {FailJoinClan, "JoinClan"},
        {FailInviteClan, "InviteToClan"},
        {FailLeaveClan, "LeaveClan"},
        {FailKickUserClan, "KickFromClan"},
        {FailChangeRoleClan, "ChangeClanMemberRole"},
        {FailSetMessageClan, "CannotSetupClanMessage"},
        {FailSendChatClan, "ClanChatMessage"},
        {ClanSendApplicationError, "ClanActionFailed"},
        {UserIsAlreadyInClan, "AlreadyInClan", Plain},
        {ClanRejectUserError, "UserAlreadyInClan"},
        {ClanNameError, "UnableToSetClanName", Plain},
        {FailToFindUser, "UnableToFindUser"},
        {CannotPurchase, "CannotPurchase", Plain},
        {SameNameProvided, "SameNameProvided", Plain},
        {CanNotOpenChest, "CannotOpenChest"},
        {CannotSendChatMessage, "ChatMessageFailed"},
        {CannotChatMuteUser, "CannotMuteUser"},
        {CannotChatUnmuteUser, "CannotUnmuteUser"},
        {CannotUpgradeWeapon, "CannotUpgradeWeapon"},
        {CannotUpgradeArmor, "CannotUpgradeArmor"},
        {QuestRewardError, "QuestRewardError"},
        {LeaderboardUserError, "LeaderboardsError"},
        {LeaderboardPageError, "LeaderboardsError"},
        {LeaderboardSeasonError, "LeaderboardsError"},
        {RespawnNotAllowed, "InvalidBattleState"},
        {InviteHasBeenSent, "InviteAlreadySent", Plain},
        {PlayerNotFound, "UnableToFindUser", Plain},
        {InvalidClientVersion, "ApiOutdatedMessage", Plain},
        {UserInBlockList, "UserInBlacklist", Plain},
        {ClanCreateCantCreate, "ClanCreationError"},
        {ClanCreateInvalidParams, "ClanCreationError"},
        {ClanCreateTagExist, "ClanTagOccupied", Plain},
        {ClanCreateError, "ClanCreationError"},
        {RoomNotFound, "RoomNotFound", Plain},
        {RoomNotAvailable, "RoomNotAvailable", Plain},
        {GameSearchTimeout, "GameSearchTimedOut", Plain},
        {RoomCreationError, "RoomCreateError"},
        {RoomDoubleCall, "RoomCreateError", Plain},
        {ConnectionError, "TcpConnectionError", Plain},
        {ReadWriteError, "TcpConnectionError", Plain},
        {AuthenticationAttemptsExceeded, "Authorization", Plain},
    };
    auto found = std::ranges::find(Known, code, &ErrorText::code);
    return found == std::end(Known) ? nullptr : found;
}

ErrorReportService::ErrorReportService(StaticServer& staticServer, DynamicServer& vessik, VessikAccess& channel,
                                       AuthorizationService& authorization, CoreSettings& coreSettings)
    : _channel(channel), _coreSettings(coreSettings) {
    vessik.OnError.Subscribe(this, &ErrorReportService::HandleError);
    staticServer.OnOrlantError.Subscribe(this, &ErrorReportService::OnOrlantError);
    authorization.OnOrlantError.Subscribe(this, &ErrorReportService::OnOrlantError);
}

void ErrorReportService::HandleError(VessikError code, const std::string& reason) {
    if (Ignore(int(code))) return;
    std::string title = TextOf("Error"), term = GetTerm(code);
    std::string text = term.empty() ? "" : TextOf(term);
    if (RequiresNativeDescription(code)) {
        title += " " + std::to_string(int(code));
        text += " " + Utility::InPlayersLanguage(reason);
    }
    Show(title, text, WayOnAfter(code));
}

void ErrorReportService::OnOrlantError(OrlantStatus status) {
    Log::Information(EnumToText(status));
    Callback<> onAgree;
    if (status == OrlantStatus::VERSION_OUTDATED) onAgree = {this, &ErrorReportService::OpenMarketPage};
    Show(TextOf("Error"), TextOf(GetOrlantErrorTerm(status)), onAgree);
}

std::string ErrorReportService::TextOf(const std::string& term) const {
    return FormatText(Translate("Errors/" + term), _coreSettings.Version);  // the one for old versions names it
}

void ErrorReportService::Show(const std::string& title, const std::string& text, const Callback<>& onAgree) {
    if (!_popups) return Log::Warning("Nobody can show the player: " + title + ": " + text);
    _popups->Show(UiPanel::PopupMessage, title, text, onAgree);
}

Callback<> ErrorReportService::WayOnAfter(VessikError code) {
    switch (code) {
        case VessikError::InvalidClientVersion:
            return {this, &ErrorReportService::OpenMarketPage};
        case VessikError::InvalidAuthorizationToken:
        case VessikError::AuthenticationAttemptsExceeded:
            return {this, &ErrorReportService::StartAgain};
        case VessikError::UserIsUsedOnAnotherAccount:
            return {this, &ErrorReportService::ComeBack};
        default:
            return {};
    }
}

void ErrorReportService::StartAgain() {
    LevelLoadingUtils::ReloadApplication();
}

/// Open pages and lessons know nothing of what he has done on the other device. Before they make way, the server hears
/// what he has still done here. If there is nothing to tell, they don't wait for a server that is away, or he would be
/// torn out of them when it returns: the start waits for it, and tells him why.
void ErrorReportService::ComeBack() {
    _channel.OnSignedIn.Subscribe(this, &ErrorReportService::StartAgain);
    _channel.OnError.Subscribe(this, [this](VessikError, const std::string&) {
        if (!_channel.HasReports()) StartAgain();
    });
    _channel.SignInAgain();
}

void ErrorReportService::OpenMarketPage() {
    World::Need<IDevice>().OpenStorePage();
}

bool ErrorReportService::Ignore(int code) {
    return code == int(VessikError::CannotCommitAction) || code == int(VessikError::UserNotInRoom) ||
           (code >= int(VessikError::RoomEventUserAbsent) && code <= int(VessikError::RoomEventNotAvailable));
}

std::string ErrorReportService::GetTerm(VessikError code) {
    const ErrorText* known = FindErrorText(code);
    return known ? known->term : "";
}

bool ErrorReportService::RequiresNativeDescription(VessikError code) {
    const ErrorText* known = FindErrorText(code);
    return !known || !known->isPlain;
}

std::string ErrorReportService::GetOrlantErrorTerm(OrlantStatus status) {
    switch (status) {
        case OrlantStatus::HTTPS_ERROR:
        case OrlantStatus::CLIENT_ERROR:
            return "Http";
        case OrlantStatus::SERVER_MAINTENANCE:
            return "ServerOnMaintenance";
        case OrlantStatus::VERSION_OUTDATED:
            return "ApiOutdatedMessage";
        case OrlantStatus::LINK_ACCOUNT_EXIST:
            return "AccountAlreadyExists";
        case OrlantStatus::MISSING_PARAMETER:
        case OrlantStatus::INVALID_OPERATION:
        case OrlantStatus::INVALID_PARAMETERS:
            return "InvalidRequest";
        case OrlantStatus::ADV_ERROR:
            return "AdvertisementError";
        default:
            return "UnknownError";
    }
}

}  // namespace Corvane::Falvora
