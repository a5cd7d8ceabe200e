namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>Raised when a duel has been proposed and waits for an answer.</summary>
public sealed class DuelCreated(FriendsDuelController.DuelData duelData) : IGameSignal
{
    public readonly FriendsDuelController.DuelData DuelData = duelData;
}
