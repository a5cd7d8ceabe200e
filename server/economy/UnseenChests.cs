namespace Korvo.LocalServer;

using Korvo.Game.Rewards;
using Newtonsoft.Json;

/// <summary>
/// The contents of an opened chest are sent only once. If the player may have missed them because his connection was
/// lost, he sees them when he returns.
/// </summary>
static class UnseenChests
{
    static readonly TimeSpan DisplayTime = TimeSpan.FromSeconds(3);

    public static void RememberUntilSeen(this Turn turn, List<InventoryItemDto> contents)
    {
        bool isOnline = FindSession(turn) != null;
        if (!isOnline)
            return; // it was a gift, which the player finds in his storage

        var unseen = turn.Account.UnseenChest;
        unseen.Contents.AddRange(Json.Copy(contents));
        unseen.LastOpened = turn.Now;
        turn.Schedule(turn.Now + DisplayTime, MarkAsSeen);
    }

    public static void ShowUnseenChests(this Turn turn)
    {
        var contents = turn.Account.UnseenChest.Contents;
        if (contents.Count == 0)
            return;

        turn.Push(
            RemoteEventName.reward,
            new RewardDto
            {
                RewardContainer = new SimpleRewardContainer { Reward = contents.MergeStacks() },
                Caption = "reward.unseen_chest",
            }
        );
        turn.Account.UnseenChest.Contents = []; // shown only once more, even if this message is lost, too
    }

    /// <summary>
    /// Marks the chests as seen if the client has sent anything since they were opened. Otherwise checks again later,
    /// because a lost connection can look open for a while.
    /// </summary>
    [TimerHandler("chest seen")]
    static void MarkAsSeen(Turn turn)
    {
        var session = FindSession(turn);
        if (session == null)
            return;

        bool hasAnswered = session.LastMessageTime > turn.Account.UnseenChest.LastOpened;
        if (hasAnswered)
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
    [JsonProperty("Told")]
    public DateTimeOffset LastOpened;
}
