/*
 * Completes through a clock callback that Start sets up, so Init must supply the frame count
 * first; without it, the count is 0.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Waits for a number of frames.</summary>
public sealed class FrameWaitingTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    int _framesCount;
    IDisposable _timer;

    public FrameWaitingTask Init(int framesCount)
    {
        _framesCount = framesCount;
        return this;
    }

    public override void Start()
    {
        base.Start();
        _timer = Clock.AfterFrames(_framesCount, TaskComplete);
    }

    public override void Dispose()
    {
        base.Dispose();
        // Null if the task is disposed before its start.
        _timer?.Dispose();
    }
}
