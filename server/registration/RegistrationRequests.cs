namespace Korvo.LocalServer;

/// <summary>Requests to link a town to a web account, and to delete a town or cancel its deletion.</summary>
static class RegistrationRequests
{
    internal static readonly TimeSpan DeletionDelay = TimeSpan.FromDays(7);

    [Request(RemoteEventName.link_account)]
    static void LinkPlatformAccount(Turn turn, LinkAccount request)
    {
        turn.Require(request.Type == CredentialType.PLATFORM, "error_sign_in_unknown");
        var user = turn.FindUserBySignIn(request.Code) ?? throw new Refusal("error_sign_in_unknown");
        turn.Require(user.Player == 0 || user.Player == turn.Account.Id, "error_link_already_used");
        var linkedUser = turn.FindUserByPlayer(turn.Account.Id);
        turn.Require(linkedUser == null || linkedUser.Id == user.Id, "error_town_linked");

        user.Player = turn.Account.Id;
        turn.Account.Info.IsForceRegistration = false;
        GrantLinkRewardOnce(turn);
        turn.Refresh(RemoteEventName.player);
    }

    static void GrantLinkRewardOnce(Turn turn)
    {
        if (turn.Account.Info.IsRewardedPlatformAuth)
            return;
        turn.Account.Info.IsRewardedPlatformAuth = true;
        turn.GrantBeyondLimits(turn.Content.Tables.Feats.LinkReward);
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        // A player who has started with a web account has nothing to link, but gets the same reward.
        if (!turn.Account.Info.IsRewardedPlatformAuth && turn.FindUserByPlayer(turn.Account.Id) != null)
            GrantLinkRewardOnce(turn);
        UpdateForcedRegistration(turn);
    }

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached reached) => UpdateForcedRegistration(turn);

    /// <summary>The client requires players to link a web account from a certain level on.</summary>
    static void UpdateForcedRegistration(Turn turn) =>
        turn.Account.Info.IsForceRegistration =
            turn.Account.Info.Level >= turn.Content.Tables.Feats.RegistrationLevel
            && turn.FindUserByPlayer(turn.Account.Id) == null;

    [Request(RemoteEventName.player_try_delete_account)]
    static void ScheduleDeletion(Turn turn, SimpleStringDto request)
    {
        var info = turn.Account.Info;
        if (info.IsDeletedAccount)
            return;
        var end = turn.Now + DeletionDelay;
        info.IsDeletedAccount = true;
        info.TimeToRealDeleteAccount = end.ToUnixTimeSeconds();
        turn.Schedule(end, DeleteAccount);
        turn.Refresh(RemoteEventName.player);
    }

    [Request(RemoteEventName.player_try_undelete_account)]
    static void CancelDeletion(Turn turn, SimpleStringDto request)
    {
        var info = turn.Account.Info;
        turn.Require(info.IsDeletedAccount, "error_account_not_removed");
        info.IsDeletedAccount = false;
        info.TimeToRealDeleteAccount = null;
        turn.CancelTimer(DeleteAccount);
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Deletes a town for good. The next sign-in from its device or web account creates a new town.</summary>
    [TimerHandler("account_vanishes")]
    internal static void DeleteAccount(this Turn turn)
    {
        int player = turn.Account.Id;
        turn.Publish(new AccountDeleted());

        // Frees the web account and the name.
        turn.FindUserByPlayer(player)?.Player = 0;
        var names = turn.GetRecords<PlayerName>();
        names.Where(nameof(PlayerName.Player), player).ForEach(names.Remove);

        var server = turn.Server; // the turn cannot be used after the commit
        turn.Transaction.RunAfterCommit(() => server.DeletePlayer(player));
    }
}

/// <summary>The account is deleted after this turn. Handlers must remove the player from shared records.</summary>
public sealed record AccountDeleted : DomainEvent;
