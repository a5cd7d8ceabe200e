namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Logging;
using Korvo.Tools;

/// <summary>Waits until the units of a battle are loaded, but no longer than ten seconds.</summary>
public sealed class WaitingForUnitsLoadTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const float WAITING_TIME = 10;

    bool _isSignalReceived;
    Timer _timer;

    /// <summary>False, so that all frames are drawn while the units are loading.</summary>
    protected override bool SkipsFrameDelays => false;

    /// <summary>Starts to listen, because the units can be loaded before the task starts.</summary>
    public WaitingForUnitsLoadTask Init()
    {
        _gameMessenger.Subscribe<PreloadUnitsCompleteSignal>(OnUnitsLoaded);
        _gameMessenger.Subscribe<NoUnitsToLoadSignal>(OnNoUnits);
        return this;
    }

    public override void Start()
    {
        base.Start();
        if (_isSignalReceived)
            Finish();
        else
            _timer = Timer.StartTimer(WAITING_TIME, updateCallback: null, OnTimeout);
    }

    public override void Dispose()
    {
        base.Dispose();
        _gameMessenger.Unsubscribe<PreloadUnitsCompleteSignal>(OnUnitsLoaded);
        _gameMessenger.Unsubscribe<NoUnitsToLoadSignal>(OnNoUnits);
        _timer?.Dispose();
    }

    void OnUnitsLoaded(PreloadUnitsCompleteSignal signal) => Continue();

    void OnNoUnits(NoUnitsToLoadSignal signal) => Continue();

    void Continue()
    {
        _isSignalReceived = true;
        if (IsStarted)
            Finish();
    }

    void OnTimeout()
    {
        VantorLog.LogError(LogCategory.BATTLE, "Don't received PreloadUnitsCompleteSignal. Complete by timer");
        Finish();
    }

    void Finish()
    {
        Dispose();
        TaskComplete();
    }
}
