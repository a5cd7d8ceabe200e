namespace Korvo.LocalServer;

using Newtonsoft.Json;

/// <summary>
/// The result of a battle is sent only once, and can be lost with the connection. So a player who may have missed a
/// victory sees its rewards when he returns.
/// </summary>
static class UnseenVictories
{
    static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(2);

    /// <summary>How long the client usually needs to show a result after it was sent.</summary>
    static TimeSpan GetDisplayTime(BattleResultModel result) => TimeSpan.FromSeconds(result.IsAutoBattle ? 2 : 5);

    /// <summary>Stores the rewards of a victory until the player has seen them.</summary>
    /// <param name="canClientShowIt">Whether the player's client can show the result now.</param>
    public static void RememberVictory(this Turn turn, BattleResultModel result, bool canClientShowIt)
    {
        // OnVictorySettled stores them. It runs after the handlers of BattleEnded, which add the rewards to the result.
        turn.Publish(new VictorySettled(result));
        if (canClientShowIt)
            turn.Schedule(turn.Now + GetDisplayTime(result), MarkAsSeen);
        else
            turn.CancelTimer(MarkAsSeen); // it may still be set for the last victory
    }

    public static void ShowUnseenVictory(this Turn turn)
    {
        var rewards = turn.Account.UnseenVictory.Rewards;
        if (rewards.Count == 0)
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
    static void OnVictorySettled(Turn turn, VictorySettled victory)
    {
        turn.Account.UnseenVictory.Rewards = Json.Copy(victory.Result.Reward);
        turn.Account.UnseenVictory.SentAt = turn.Now;
    }

    /// <summary>
    /// Marks the last victory as seen if the client has sent anything since. An open session alone proves nothing,
    /// because a lost connection can look open for a while.
    /// </summary>
    [TimerHandler("victory seen")]
    static void MarkAsSeen(Turn turn)
    {
        var session = turn.Server.Sessions.FindForEvent(turn.Player, RemoteEventName.battle_result);
        if (session == null)
            return;

        bool hasAnswered = session.LastMessageTime > turn.Account.UnseenVictory.SentAt;
        if (hasAnswered)
            turn.Account.UnseenVictory.Rewards = [];
        else
            turn.Schedule(turn.Now + RetryDelay, MarkAsSeen);
    }

    sealed record VictorySettled(BattleResultModel Result) : DomainEvent;
}

/// <summary>The rewards of the last victory, until the player has seen them. He already owns them.</summary>
sealed class UnseenVictory
{
    public List<InventoryItemDto> Rewards = [];

    /// <summary>When the result was sent.</summary>
    [JsonProperty("Told")]
    public DateTimeOffset SentAt;
}
