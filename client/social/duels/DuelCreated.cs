namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>A duel waits for its answer.</summary>
public sealed class DuelCreated(FriendsDuelController.DuelData duelData) : IGameSignal
{
    public readonly FriendsDuelController.DuelData DuelData = duelData;
}
