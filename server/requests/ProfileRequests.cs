namespace Korvo.LocalServer;

/// <summary>Requests to change the player's name, portrait and frame.</summary>
static class ProfileRequests
{
    /// <summary>Forbidden names, so that no player can pretend to be one of the game's staff.</summary>
    static readonly string[] ReservedNames = ["korvo", "admin", "administrator", "moderator", "support", "system"];

    [Request(RemoteEventName.profile_change_name)]
    static void ChangeName(Turn turn, SimpleStringDto request)
    {
        turn.Require(!turn.Account.Info.IsChangeNameForbidden, "error.change_name_prohibited");

        // The client has already checked the text as it was written, and the same rules apply here.
        string written = request.Data ?? "";
        bool isKorean = turn.Account.Language == "ko_KR";
        var result = NameRules.Validate(written, turn.Account.Info.Name, isKorean);
        string? error = NameRules.GetErrorKey(result);
        if (error != null)
            throw new Refusal(error);

        // Spaces at the end are harmless. Invisible characters are not: two names could look the same, or empty.
        const char zeroWidthJoiner = '\u200D'; // allowed in other texts, because emoji need it
        string name = ChatText.Clean(written);
        bool hasInvisibleCharacters = name != written.TrimEnd() || name.Contains(zeroWidthJoiner);
        turn.Require(name != "" && !hasInvisibleCharacters, "error_name_not_allowed");

        bool isReserved = Array.Exists(ReservedNames, reserved => Lookalikes.IsConfusableAtGlance(name, reserved));
        turn.Require(!isReserved, "name_validation_result.forbidden_name");
        turn.RenamePlayer(name);
    }

    [Request(RemoteEventName.profile_change_avatar)]
    static void ChangePortrait(Turn turn, SimpleStringDto request)
    {
        turn.Account.Info.Avatar = BuyProfileLook(turn, turn.Content.Tables.Portraits, request.Data);
        turn.Refresh(RemoteEventName.player);
        turn.Publish(new AppearanceChanged());
    }

    [Request(RemoteEventName.profile_change_frame)]
    static void ChangeFrame(Turn turn, SimpleStringDto request)
    {
        turn.Account.Info.Frame = BuyProfileLook(turn, turn.Content.Tables.Frames, request.Data);
        turn.Refresh(RemoteEventName.player);
        turn.Publish(new AppearanceChanged());
    }

    /// <summary>Checks the requirements of a portrait or frame, and pays its price. Returns its id.</summary>
    static string BuyProfileLook(Turn turn, List<ProfileLook> looks, string id)
    {
        var chosen = looks.Find(look => look.Id == id) ?? throw new Refusal("error_no_such_look");
        turn.Require(chosen.Requirements);
        turn.SetPurpose(chosen.Id).Pay(chosen.Price);
        return chosen.Id;
    }

    [View(RemoteEventName.profile_customization)]
    static AccountAvatarData GetProfileLooks(Turn turn)
    {
        return new()
        {
            Avatars = turn.Content.Tables.Portraits.ConvertAll(CreateItemDto),
            Frames = turn.Content.Tables.Frames.ConvertAll(CreateItemDto),
        };

        CollectableItemDto CreateItemDto(ProfileLook look) =>
            new() { Id = look.Id, IsReceived = turn.Account.MeetsAll(look.Requirements) };
    }

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached level) => turn.Refresh(RemoteEventName.profile_customization);

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won) => turn.Refresh(RemoteEventName.profile_customization);

    [EventHandler]
    static void OnHouseUpgraded(Turn turn, HouseUpgraded upgraded) =>
        turn.Refresh(RemoteEventName.profile_customization);
}

/// <summary>The player's name, portrait or frame has changed, or the clan emblem beside his name.</summary>
public sealed record AppearanceChanged : PublicProfileChanged;
