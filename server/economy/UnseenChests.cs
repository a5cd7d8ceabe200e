namespace Korvo.LocalServer;

using Korvo.Game.Rewards;

/// <summary>
/// A chest opens on the server, and only its news say what was in it. Whoever has lost his connection just then is told
/// when he comes back.
/// </summary>
static class UnseenChests
{
    static readonly TimeSpan TimeToShow = TimeSpan.FromSeconds(3);

    public static void RememberChest(this Turn turn, List<InventoryItemDto> contents)
    {
        if (FindSession(turn) == null)
            return; // nobody has opened it: it is a gift to somebody who will find it
        turn.Account.UnseenChest.Contents.AddRange(Json.Copy(contents));
        turn.Account.UnseenChest.Told = turn.Now;
        turn.Schedule(turn.Now + TimeToShow, MarkAsSeen);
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
    /// Whose line is dead may seem to be there for a while yet, but nothing is heard from him. Whoever is only silent is
    /// heard later.
    /// </summary>
    [TimerHandler("chest seen")]
    static void MarkAsSeen(Turn turn)
    {
        if (FindSession(turn) is not { } session)
            return;
        if (session.LastHeard > turn.Account.UnseenChest.Told)
            turn.Account.UnseenChest.Contents = [];
        else
            turn.Schedule(turn.Now + TimeToShow, MarkAsSeen);
    }

    static Session? FindSession(Turn turn) => turn.Server.Sessions.FindForEvent(turn.Player, RemoteEventName.reward);
}

/// <summary>What came out of chests that the player may not have seen open. He owns it already.</summary>
sealed class UnseenChest
{
    public List<InventoryItemDto> Contents = [];

    /// <summary>When the last of them was opened.</summary>
    public DateTimeOffset Told;
}
