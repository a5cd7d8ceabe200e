/*
 * Turns the engine's focus changes into signals on the GameMessenger. Losing focus stores the time
 * and raises ApplicationGoBackgroundSignal; regaining it raises ApplicationGoFocusSignal with the
 * seconds in between.
 */
namespace Korvo.App;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Raises a signal when the player leaves the game's window, and another when he returns.</summary>
public sealed class ApplicationFocusChecker(GameMessenger gameMessenger) : IInitializable, IDisposable
{
    readonly GameMessenger _gameMessenger = gameMessenger;
    /// <summary>
    /// Starts with the creation time, so a first event that reports focus still has a time to
    /// measure from.
    /// </summary>
    DateTimeOffset _backgroundTime = Clock.WallClock.GetUtcNow();

    public void Initialize() => Device.FocusChanged += OnFocusChanged;

    /// <summary>
    /// The event is static and would otherwise keep this instance alive and called after a restart.
    /// </summary>
    public void Dispose() => Device.FocusChanged -= OnFocusChanged;

    void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus)
        {
            _backgroundTime = Clock.WallClock.GetUtcNow();
            _gameMessenger.RaiseEvent(new ApplicationGoBackgroundSignal());
            return;
        }
        // Focus lost at 12:00:00 and regained at 12:01:30 gives 90.
        double seconds = (Clock.WallClock.GetUtcNow() - _backgroundTime).TotalSeconds;
        VantorLog.Log(LogCategory.SYSTEM, $"Was in background {seconds} seconds");
        _gameMessenger.RaiseEvent(new ApplicationGoFocusSignal(seconds));
    }
}
