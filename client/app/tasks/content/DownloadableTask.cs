namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>The base of tasks that download files. It detects when a download has stopped.</summary>
public abstract class DownloadableTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const float CHECK_TIMER_INTERVAL = 60;
    const float MinProgress = 0.001f;

    Action _downloadCheckFail;
    float _prevCheckProgress;
    IDisposable _checkTimer;

    /// <summary>In bytes; null if it is unknown.</summary>
    public virtual long? SizeToDownload => null;

    /// <summary>Calls the callback as soon as the download has made no progress for a minute.</summary>
    protected void StartDownloadCheckTimer(Action onCheckFail)
    {
        StopDownloadCheckTimer();
        _downloadCheckFail = onCheckFail;
        _prevCheckProgress = 0;
        _checkTimer = Clock.Every(CHECK_TIMER_INTERVAL, CheckProgress, unscaled: true);
    }

    protected void StopDownloadCheckTimer() => _checkTimer?.Dispose();

    public override void Dispose()
    {
        base.Dispose();
        StopDownloadCheckTimer();
    }

    void CheckProgress()
    {
        if (Progress >= 1)
            return;

        bool isStalled = Math.Abs(Progress - _prevCheckProgress) < MinProgress;
        _prevCheckProgress = Progress;
        if (isStalled)
        {
            StopDownloadCheckTimer();
            _downloadCheckFail();
        }
    }
}
