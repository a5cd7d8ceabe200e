namespace Korvo.Engine;

/// <summary>A chain of steps that is being executed. A script can have several, which run in parallel.</summary>
public sealed class Flow
{
    const int MostStepsAtOnce = 1000;

    internal Flow(ScriptRunner runner) => Runner = runner;

    public ScriptRunner Runner { get; }

    public T GetValue<T>(ValueInput<T> input) => input.Read(this) is T value ? value : default;

    /// <summary>Executes steps until one takes time or there is no next step.</summary>
    internal void Run(ControlInput next)
    {
        for (int steps = 0; next != null && Runner.IsAlive; steps++)
        {
            if (steps == MostStepsAtOnce)
                throw new InvalidOperationException("The script goes round in circles without ever waiting.");
            if (next.Routine != null)
            {
                Runner.Begin(next.Routine(this), this);
                return;
            }
            next = next.Action(this)?.Target;
        }
    }
}
