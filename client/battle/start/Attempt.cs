namespace Korvo.Battle;

using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>
/// An attempt to enter a battle, from the player's request or the server's invitation until the arena loads.
/// </summary>
/// <param name="asked">
/// The type of battle that the player has requested; null if he returns to a battle or was challenged to one.
/// </param>
sealed class Attempt(BattleType? asked, bool isInvited) : IDisposable
{
    /// <summary>
    /// The seconds to wait for an answer or an invitation. After that, it was lost or could not be read.
    /// </summary>
    const double LongestWait = 30;

    IDisposable _end;
    bool _isOver;

    public BattleType? Asked => asked;
    public bool IsInvited => isInvited;

    /// <summary>Whether the player can still cancel the attempt. Only then is he told if it fails.</summary>
    public bool IsOpen => asked != null && !isInvited && !_isOver;

    /// <summary>
    /// Whether the queue for rated battles decides about the attempt. It does not decide about a mission or duel that
    /// was started after it.
    /// </summary>
    public bool IsSearch => !isInvited && asked is null or BattleType.RATING_PVP;

    /// <summary>
    /// Sends the request to the server. It waits here while the player is told that his heroes are not ready.
    /// </summary>
    public Action AfterCheck { get; set; }

    /// <summary>An invitation that is followed when the client has started.</summary>
    public BattleInviteCallbackModel WaitingInvite { get; set; }

    /// <summary>
    /// Replaces the timeout of the last step by that of the next one; null if the next step may take any time.
    /// </summary>
    public void EndWith(IDisposable end)
    {
        _end?.Dispose();
        _end = end;
    }

    /// <summary>
    /// Calls back if no answer comes in time. The last second is timed separately: after a pause of the whole game,
    /// answers that came meanwhile are handled first.
    /// </summary>
    public void EndIfSilent(Action end) =>
        EndWith(Clock.After(LongestWait - 1, () => _end = Clock.After(1, end, unscaled: true), unscaled: true));

    public void Dispose()
    {
        _isOver = true;
        EndWith(null);
    }
}
