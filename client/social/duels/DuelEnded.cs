namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>A duel no longer waits, whatever has become of it.</summary>
public sealed class DuelEnded(FriendsDuelController.DuelData duelData) : IGameSignal
{
    public readonly FriendsDuelController.DuelData DuelData = duelData;
}
