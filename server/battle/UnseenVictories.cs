namespace Korvo.LocalServer;

/// <summary>
/// A result is told only once and can be lost with its connection. Who may have missed a victory is shown its rewards
/// when he comes back.
/// </summary>
static class UnseenVictories
{
    static readonly TimeSpan LookAgainAfter = TimeSpan.FromSeconds(2);

    /// <summary>The client shows a result about this long after the server has told it.</summary>
    static TimeSpan TimeToShow(BattleResultModel result) => TimeSpan.FromSeconds(result.IsAutoBattle ? 2 : 5);

    /// <param name="isWatched">His client has all that it needs to show the result.</param>
    public static void RememberVictory(this Turn turn, BattleResultModel result, bool isWatched)
    {
        // Rewards are filled in by those who hear of the battle's end, so this comes after them.
        turn.Announce(new VictorySettled(result));
        if (isWatched)
            turn.Schedule(turn.Now + TimeToShow(result), TakeAsSeen);
        else
            turn.CancelTimer(TakeAsSeen);
    }

    public static void TellUnseenVictory(this Turn turn)
    {
        if (turn.Account.UnseenVictory.Rewards is not [_, ..] rewards)
            return;
        turn.Push(
            RemoteEventName.reward,
            new RewardDto
            {
                RewardContainer = new SimpleRewardContainer { Reward = rewards },
                Caption = "reward.unseen_victory",
            }
        );
        turn.Account.UnseenVictory.Rewards = [];
    }

    [EventHandler]
    static void Keep(Turn turn, VictorySettled victory)
    {
        turn.Account.UnseenVictory.Rewards = Json.Copy(victory.Result.Reward);
        turn.Account.UnseenVictory.Told = turn.Now;
    }

    /// <summary>
    /// A dead connection can look open for a while. So a victory counts as seen only when the client has sent something
    /// since.
    /// </summary>
    [TimerHandler("victory seen")]
    static void TakeAsSeen(Turn turn)
    {
        if (turn.Server.Sessions.FindForEvent(turn.Player, RemoteEventName.battle_result) is not { } session)
            return;
        if (session.LastHeard > turn.Account.UnseenVictory.Told)
            turn.Account.UnseenVictory.Rewards = [];
        else
            turn.Schedule(turn.Now + LookAgainAfter, TakeAsSeen);
    }

    sealed record VictorySettled(BattleResultModel Result) : DomainEvent;
}

/// <summary>What the last victory has brought, until the player has seen it. He owns it already.</summary>
sealed class UnseenVictory
{
    public List<InventoryItemDto> Rewards = [];

    /// <summary>When it was won.</summary>
    public DateTimeOffset Told;
}
