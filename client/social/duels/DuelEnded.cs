namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>Raised when a proposed duel no longer waits for an answer, for any reason.</summary>
public sealed class DuelEnded(FriendsDuelController.DuelData duelData) : IGameSignal
{
    public readonly FriendsDuelController.DuelData DuelData = duelData;
}
