namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>A countdown in real time that reports its progress every frame.</summary>
public sealed class Timer : IDisposable
{
    readonly double _duration;
    readonly DateTimeOffset _timeEnd;
    readonly IDisposable _timer;
    readonly Action<float> _updateCallback;
    readonly Action _endTimerCallback;

    Timer(float duration, Action<float> updateCallback, Action endTimerCallback)
    {
        _duration = duration;
        _timeEnd = Clock.WallClock.GetUtcNow().AddSeconds(duration);
        _updateCallback = updateCallback;
        _endTimerCallback = endTimerCallback;
        _timer = Clock.Every(0, Update);
    }

    /// <summary>Starts a countdown.</summary>
    /// <param name="duration">In seconds.</param>
    /// <param name="updateCallback">Receives the progress from 0 to 1 every frame, starting with the next one.</param>
    public static Timer StartTimer(float duration, Action<float> updateCallback, Action endTimerCallback = null) =>
        new(duration, updateCallback, endTimerCallback);

    /// <summary>Stops the countdown.</summary>
    /// <param name="completeTimer">If true, the callbacks are called as if the time were over.</param>
    public void Stop(bool completeTimer)
    {
        Dispose();
        if (!completeTimer)
            return;
        const float fullProgress = 1;
        _updateCallback?.Invoke(fullProgress);
        _endTimerCallback?.Invoke();
    }

    public void Dispose() => _timer.Dispose();

    void Update()
    {
        double left = (_timeEnd - Clock.WallClock.GetUtcNow()).TotalSeconds;
        if (left > 0)
            _updateCallback?.Invoke((float)((_duration - left) / _duration));
        else
            Stop(completeTimer: true);
    }
}
