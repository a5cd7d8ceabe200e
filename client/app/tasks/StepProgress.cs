namespace Korvo.Tasks;

using Korvo.Engine;

/// <summary>The progress of several tasks together. It moves smoothly, and never goes back.</summary>
public sealed class StepProgress : IProgress
{
    /// <summary>The time constant of the movement, in seconds.</summary>
    const double SmoothingTime = 0.15;

    readonly List<(IProgress Step, float Weight)> _steps = [];
    double _lastUpdateTime = Clock.UnscaledTime;
    float _displayedProgress;

    public string Subtype => "";

    public float Progress
    {
        get
        {
            float done = 0;
            float all = 0;
            foreach (var (step, weight) in _steps)
            {
                all += weight;
                done += weight * GetProgress(step);
            }

            double elapsed = Clock.UnscaledTime - _lastUpdateTime;
            _lastUpdateTime = Clock.UnscaledTime;
            bool hasAdvanced = done > _displayedProgress * all;
            if (hasAdvanced)
            {
                float smoothing = (float)(1 - Math.Exp(-elapsed / SmoothingTime));
                _displayedProgress += (done / all - _displayedProgress) * smoothing;
            }
            return _displayedProgress;
        }
    }

    static float GetProgress(IProgress step) =>
        step switch
        {
            BaseTask { IsCompleted: true } => 1,
            BaseTask { IsStarted: false } => 0,
            _ => Math.Clamp(step.Progress, 0, 1),
        };

    /// <param name="weight">The share of the task in the progress. Ordinary tasks have a weight of 1.</param>
    public T Add<T>(T step, float weight = 1)
        where T : IProgress
    {
        _steps.Add((step, weight));
        return step;
    }
}
