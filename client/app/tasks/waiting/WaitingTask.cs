namespace Korvo.Tasks;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Waits for a certain time plus half a second, and reports its progress.</summary>
public sealed class WaitingTask(ProgressProvider progressProvider, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    /// <summary>For how many seconds the progress stays complete before the task ends.</summary>
    const float AdditionalTime = 0.5f;

    float _executeTime;
    ProgressType _progressType;
    double _startTime;
    IDisposable _timer;

    /// <summary>False, so that all frames are drawn while the task is waiting.</summary>
    protected override bool SkipsFrameDelays => false;
    public override string[] TaskParameters =>
        [_executeTime.ToString(CultureInfo.InvariantCulture), $"{_progressType}"];

    /// <summary>The progress of the given time. Exceeds 1 in the additional time. Only valid after the start.</summary>
    public override float Progress => (float)((Clock.UnscaledTime - _startTime) / _executeTime);

    public WaitingTask Init(float executeTime, ProgressType progressType)
    {
        _executeTime = executeTime;
        _progressType = progressType;
        return this;
    }

    public override void Start()
    {
        base.Start();
        Device.IsIdle = true; // Lets the engine clean up memory once during the wait. It then resets this.
        _startTime = Clock.UnscaledTime;
        progressProvider.Register(_progressType, this);
        _timer = Clock.After(_executeTime + AdditionalTime, TaskComplete); // A pause of the game also pauses this.
    }

    public override void Dispose()
    {
        base.Dispose();
        _timer?.Dispose();
        progressProvider.Unregister(_progressType, this);
    }
}
