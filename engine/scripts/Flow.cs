namespace Korvo.Engine;

/// <summary>A chain of steps that is being executed. A script can have several, which run in parallel.</summary>
public sealed class Flow
{
    const int MaxStepsWithoutWait = 1000;

    internal Flow(ScriptRunner runner) => Runner = runner;

    public ScriptRunner Runner { get; }

    public T GetValue<T>(ValueInput<T> input) => input.GetValue(this) is T value ? value : default;

    /// <summary>Executes steps until one takes time or there is no next step.</summary>
    internal void RunFrom(StepEntry step)
    {
        for (int steps = 0; step != null && Runner.IsAlive; steps++)
        {
            if (steps == MaxStepsWithoutWait)
                throw new InvalidOperationException("The script has an endless loop without a wait.");
            if (step.Routine != null)
            {
                Runner.StartRoutine(step.Routine(this), this);
                return;
            }
            step = step.Action(this)?.Target;
        }
    }
}
