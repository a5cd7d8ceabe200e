namespace Korvo.Logging;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Reports how long the player was in the city or in a battle. The event is sent when the player leaves it.
/// </summary>
public sealed class ScreenTimeAnalytics : IInitializable, IDisposable
{
    GameMessenger _gameMessenger;
    string _lastOpenedScreenType = "";
    DateTimeOffset _lastOpenedScreenTime;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    public void Initialize() => _gameMessenger.Subscribe<ChangeScreenSignal>(ScreenChanged);

    public void Dispose() => _gameMessenger.Unsubscribe<ChangeScreenSignal>(ScreenChanged);

    void ScreenChanged(ChangeScreenSignal signal)
    {
        var now = Clock.WallClock.GetLocalNow();
        if (_lastOpenedScreenType != "")
            VantorLog.PrecreatedLogs.ScreenDuration(
                _lastOpenedScreenType,
                (float)(now - _lastOpenedScreenTime).TotalSeconds
            );
        _lastOpenedScreenType = signal.ScreenType;
        _lastOpenedScreenTime = now;
    }
}
