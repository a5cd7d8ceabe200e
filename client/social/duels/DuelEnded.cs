namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>
/// Raised when a proposed duel is removed: its battle starts, it was declined or cancelled, or it has expired.
/// </summary>
public sealed class DuelEnded(FriendsDuelController.DuelData duelData) : IGameSignal
{
    public readonly FriendsDuelController.DuelData DuelData = duelData;
}
