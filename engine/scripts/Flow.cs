namespace Korvo.Engine;

/// <summary>One strand of a running script, on its way from step to step.</summary>
public sealed class Flow
{
    const int MostStepsAtOnce = 1000;

    internal Flow(ScriptRunner runner) => Runner = runner;

    public ScriptRunner Runner { get; }

    public T GetValue<T>(ValueInput<T> input) => input.Read(this) is T value ? value : default;

    /// <summary>Takes one step after another until one needs time, or nothing follows.</summary>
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
