namespace Korvo.Battle;

using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>One way into a battle, from the player's wish or the server's invitation until the arena loads.</summary>
/// <param name="asked">What the player has asked for; null if he is led back into a battle, or challenged.</param>
sealed class Attempt(BattleType? asked, bool isInvited) : IDisposable
{
    /// <summary>In seconds. An answer or invitation that has not come by then was lost, or could not be read.</summary>
    const double LongestWait = 30;

    IDisposable _end;
    bool _isOver;

    public BattleType? Asked => asked;
    public bool IsInvited => isInvited;

    /// <summary>The player can call it off, and is told if it fails.</summary>
    public bool IsOpen => asked != null && !isInvited && !_isOver;

    /// <summary>The queue for rated battles decides on it. It has no say in a mission or duel that came after it.</summary>
    public bool IsSearch => !isInvited && asked is null or BattleType.RATING_PVP;

    /// <summary>Asks the server; kept while the player is told that his heroes are not ready.</summary>
    public Action AfterCheck { get; set; }

    /// <summary>Is followed when the client has started.</summary>
    public BattleInviteCallbackModel WaitingInvite { get; set; }

    /// <summary>Every step has an end of its own, also if its answer was lost; null if it may take any time.</summary>
    public void EndWith(IDisposable end)
    {
        _end?.Dispose();
        _end = end;
    }

    // After a halt of the whole game, the last second lets it hear first what has come meanwhile.
    public void EndIfSilent(Action end) =>
        EndWith(Clock.After(LongestWait - 1, () => _end = Clock.After(1, end, unscaled: true), unscaled: true));

    public void Dispose()
    {
        _isOver = true;
        EndWith(null);
    }
}
