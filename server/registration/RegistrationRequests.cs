namespace Korvo.LocalServer;

/// <summary>
/// Binds a town to an account of the web platform, and deletes it if the player wants so and does not change his mind.
/// </summary>
static class RegistrationRequests
{
    internal static readonly TimeSpan TimeToRepent = TimeSpan.FromDays(7);

    [Request(RemoteEventName.link_account)]
    static void Link(Turn turn, LinkAccount request)
    {
        turn.Require(request.Type == CredentialType.PLATFORM, "error_sign_in_unknown");
        var user = turn.UserOf(request.Code) ?? throw new Refusal("error_sign_in_unknown");
        turn.Require(user.Player == 0 || user.Player == turn.Account.Id, "error_link_already_used");
        turn.Require(turn.UserWhoOwns(turn.Account.Id) is not { } other || other.Id == user.Id, "error_town_linked");
        user.Player = turn.Account.Id;
        turn.Account.Info.IsForceRegistration = false;
        Reward(turn);
        turn.Refresh(RemoteEventName.player);
    }

    static void Reward(Turn turn)
    {
        if (turn.Account.Info.IsRewardedPlatformAuth)
            return;
        turn.Account.Info.IsRewardedPlatformAuth = true;
        turn.GrantBeyondLimits(turn.Content.Rules.Feats.LinkReward);
    }

    [EventHandler]
    static void ComeIn(Turn turn, PlayerArrived arrived)
    {
        // Whoever has begun with an account has nothing to link, but is to get the same reward.
        if (!turn.Account.Info.IsRewardedPlatformAuth && turn.UserWhoOwns(turn.Account.Id) != null)
            Reward(turn);
        DemandRegistration(turn);
    }

    [EventHandler]
    static void ComeFar(Turn turn, LevelReached reached) => DemandRegistration(turn);

    /// <summary>Has the client ask the player to sign in, if the tables name a level from which on he must.</summary>
    static void DemandRegistration(Turn turn) =>
        turn.Account.Info.IsForceRegistration =
            turn.Account.Info.Level >= turn.Content.Rules.Feats.RegistrationLevel
            && turn.UserWhoOwns(turn.Account.Id) == null;

    [Request(RemoteEventName.player_try_delete_account)]
    static void Delete(Turn turn, SimpleStringDto request)
    {
        var info = turn.Account.Info;
        if (info.IsDeletedAccount)
            return;
        var end = turn.Now + TimeToRepent;
        info.IsDeletedAccount = true;
        info.TimeToRealDeleteAccount = end.ToUnixTimeSeconds();
        turn.Schedule(end, Vanish);
        turn.Refresh(RemoteEventName.player);
    }

    [Request(RemoteEventName.player_try_undelete_account)]
    static void Restore(Turn turn, SimpleStringDto request)
    {
        var info = turn.Account.Info;
        turn.Require(info.IsDeletedAccount, "error_account_not_removed");
        info.IsDeletedAccount = false;
        info.TimeToRealDeleteAccount = null;
        turn.CancelTimer(Vanish);
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Deletes a town for good. The next sign-in of its device or user begins a new one.</summary>
    [TimerHandler("account_vanishes")]
    internal static void Vanish(this Turn turn)
    {
        int player = turn.Account.Id;
        turn.Announce(new AccountDeleted());
        if (turn.UserWhoOwns(player) is { } user)
            user.Player = 0;
        var names = turn.GetRecords<PlayerName>();
        names.Where(nameof(PlayerName.Player), player).ForEach(names.Remove);
        var server = turn.Server;
        turn.Transaction.RunAfterCommit(() => server.DeletePlayer(player));
    }
}

/// <summary>
/// The player's account is deleted with this turn. Whoever keeps records of players elsewhere drops his.
/// </summary>
public sealed record AccountDeleted : DomainEvent;
