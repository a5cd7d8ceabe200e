namespace Korvo.Battle;

using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>
/// An attempt to enter a battle, from the player's request or the server's invitation until the arena loads.
/// </summary>
/// <param name="requestedType">
/// The type of battle that the player has requested; null if he returns to a battle or was challenged to one.
/// </param>
sealed class BattleStartAttempt(BattleType? requestedType, bool isInvited) : IDisposable
{
    /// <summary>Seconds after which a missing reply or invitation is treated as lost.</summary>
    const double ReplyTimeout = 30;

    IDisposable _end;

    public BattleType? RequestedType => requestedType;
    public bool IsInvited => isInvited;

    /// <summary>
    /// Whether the arena is loading, or the attempt has failed or was cancelled or replaced. Late replies are then
    /// ignored.
    /// </summary>
    public bool IsOver { get; private set; }

    /// <summary>
    /// Whether the player may cancel the attempt while it is not over: he has started it himself, and the server has not
    /// invited him yet.
    /// </summary>
    public bool CanBeCancelled => requestedType != null && !isInvited;

    /// <summary>
    /// Whether messages of the matchmaking queue apply to this attempt. They do not apply to a mission or duel that was
    /// started later.
    /// </summary>
    public bool IsMatchmaking => !isInvited && requestedType is null or BattleType.RATING_PVP;

    /// <summary>
    /// Sends the start request. Stored so that the player can continue after the warning that his heroes are not ready.
    /// </summary>
    public Action SendRequest { get; set; }

    /// <summary>An invitation that arrived while the client was starting, and is accepted later.</summary>
    public BattleInviteCallbackModel PendingInvite { get; set; }

    /// <summary>Replaces the timeout of the current step. Null means that the next step can take any time.</summary>
    public void SetTimeout(IDisposable timeout)
    {
        _end?.Dispose();
        _end = timeout;
    }

    /// <summary>
    /// Calls back if no reply arrives in time. The last second has its own timer: if the whole game was paused, replies
    /// that arrived meanwhile are handled first.
    /// </summary>
    public void StartTimeout(Action onTimeout) =>
        SetTimeout(
            Clock.After(ReplyTimeout - 1, () => _end = Clock.After(1, onTimeout, unscaled: true), unscaled: true)
        );

    public void Dispose()
    {
        IsOver = true;
        SetTimeout(null);
    }
}
