namespace Korvo.LocalServer;

using Korvo.Game.Rewards;

/// <summary>
/// The contents of an opened chest are sent only once. If the player may have missed them because his connection was
/// lost, he sees them when he returns.
/// </summary>
static class UnseenChests
{
    static readonly TimeSpan DisplayTime = TimeSpan.FromSeconds(3);

    public static void RememberUntilSeen(this Turn turn, List<InventoryItemDto> contents)
    {
        if (FindSession(turn) == null)
            return; // the player is offline, so he has not opened this chest himself
        turn.Account.UnseenChest.Contents.AddRange(Json.Copy(contents));
        turn.Account.UnseenChest.Told = turn.Now;
        turn.Schedule(turn.Now + DisplayTime, MarkAsSeen);
    }

    public static void ShowUnseenChests(this Turn turn)
    {
        if (turn.Account.UnseenChest.Contents is not [_, ..] contents)
            return;
        turn.Push(
            RemoteEventName.reward,
            new RewardDto
            {
                RewardContainer = new SimpleRewardContainer { Reward = contents.MergeStacks() },
                Caption = "reward.unseen_chest",
            }
        );
        turn.Account.UnseenChest.Contents = [];
    }

    /// <summary>
    /// Marks the chests as seen if the client has sent anything since they were opened. Otherwise checks again later,
    /// because a lost connection can look open for a while.
    /// </summary>
    [TimerHandler("chest seen")]
    static void MarkAsSeen(Turn turn)
    {
        if (FindSession(turn) is not { } session)
            return;
        if (session.LastMessageTime > turn.Account.UnseenChest.Told)
            turn.Account.UnseenChest.Contents = [];
        else
            turn.Schedule(turn.Now + DisplayTime, MarkAsSeen);
    }

    static Session? FindSession(Turn turn) => turn.Server.Sessions.FindForEvent(turn.Player, RemoteEventName.reward);
}

/// <summary>The contents of chests that the player may not have seen. He already owns them.</summary>
sealed class UnseenChest
{
    public List<InventoryItemDto> Contents = [];

    /// <summary>When the last chest was opened.</summary>
    public DateTimeOffset Told;
}
