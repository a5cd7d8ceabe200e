namespace Korvo.Tasks;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;

/// <summary>
/// Waits for a certain time, and then for half a second in which a progress bar is full. Meanwhile, the engine cleans up
/// memory.
/// </summary>
public sealed class WaitingTask(ProgressProvider progressProvider, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    /// <summary>How long the progress bar stays full, in seconds.</summary>
    const float SecondsAtFullProgress = 0.5f;

    float _executeTime;
    ProgressType _progressType;
    double? _startTime;
    IDisposable _timer;

    /// <summary>False, so that all frames are drawn while the task is waiting.</summary>
    protected override bool SkipsFrameDelays => false;
    public override string[] TaskParameters =>
        [_executeTime.ToString(CultureInfo.InvariantCulture), $"{_progressType}"];

    /// <summary>Exceeds 1 in the last half second. Progress bars then show 1.</summary>
    public override float Progress =>
        _startTime is { } start ? (float)((Clock.UnscaledTime - start) / _executeTime) : 0;

    public WaitingTask Init(float executeTime, ProgressType progressType)
    {
        _executeTime = executeTime;
        _progressType = progressType;
        return this;
    }

    public override void Start()
    {
        base.Start();
        Device.IsIdle = true; // The engine resets this when it has cleaned up.
        _startTime = Clock.UnscaledTime;
        progressProvider.Register(_progressType, this);
        _timer = Clock.After(_executeTime + SecondsAtFullProgress, TaskComplete);
    }

    public override void Dispose()
    {
        base.Dispose();
        _timer?.Dispose();
        progressProvider.Unregister(_progressType, this);
    }
}
