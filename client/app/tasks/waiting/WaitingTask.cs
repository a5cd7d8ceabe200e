namespace Korvo.Tasks;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Waits for a certain time plus half a second. Meanwhile, the engine cleans up memory.</summary>
public sealed class WaitingTask(ProgressProvider progressProvider, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    /// <summary>Seconds from a progress of 1 to the end of the task.</summary>
    const float AdditionalTime = 0.5f;

    float _executeTime;
    ProgressType _progressType;
    double? _startTime;
    IDisposable _timer;

    /// <summary>False, so that all frames are drawn while the task is waiting.</summary>
    protected override bool SkipsFrameDelays => false;
    public override string[] TaskParameters =>
        [_executeTime.ToString(CultureInfo.InvariantCulture), $"{_progressType}"];

    /// <summary>0 until the start. Continues above 1 until the end.</summary>
    public override float Progress => (float)((Clock.UnscaledTime - _startTime) / _executeTime ?? 0);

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
        _timer = Clock.After(_executeTime + AdditionalTime, TaskComplete);
    }

    public override void Dispose()
    {
        base.Dispose();
        _timer?.Dispose();
        progressProvider.Unregister(_progressType, this);
    }
}
