namespace Korvo.Engine;

/// <summary>
/// A step of a script, or a value for its steps. Steps are connected from exit to entry, values from output to input.
/// Each run of a script creates its own nodes, so they can store their state in fields.
/// </summary>
public abstract class ScriptNode : IDisposable
{
    internal List<StepEntry> Entries { get; } = [];
    internal List<StepExit> Exits { get; } = [];
    internal List<ValueInput> Inputs { get; } = [];
    internal List<ValueOutput> Outputs { get; } = [];

    /// <summary>Defines the ports. Values in a script are assigned to the inputs in this order, or by name.</summary>
    protected abstract void Definition();

    /// <summary>Called when the script's object is destroyed. Must stop everything that the node has started.</summary>
    protected virtual void Uninstantiate() { }

    public virtual void Dispose() { }

    internal void DefinePorts() => Definition();

    internal void Terminate() => Uninstantiate();

    protected StepEntry StepEntry(string key, Func<Flow, StepExit> action) =>
        AddPort(Entries, new StepEntry { Key = key, Action = action });

    /// <summary>
    /// An entry whose work takes several frames. If the script's object is destroyed, the work just stops, without any
    /// finally block. <see cref="Uninstantiate"/> then cleans up.
    /// </summary>
    protected StepEntry StepEntryRoutine(string key, Func<Flow, IEnumerator<object>> routine) =>
        AddPort(Entries, new StepEntry { Key = key, Routine = routine });

    protected StepExit StepExit(string key) => AddPort(Exits, new StepExit { Key = key });

    protected ValueInput<T> ValueInput<T>(string key, T value = default) =>
        AddPort(Inputs, new ValueInput<T>(key, value));

    protected ValueOutput ValueOutput<T>(string key, Func<Flow, T> read) =>
        AddPort(
            Outputs,
            new ValueOutput
            {
                Key = key,
                Type = typeof(T),
                Read = flow => read(flow),
            }
        );

    static TPort AddPort<TPort, TItem>(List<TItem> ports, TPort port)
        where TPort : TItem
    {
        ports.Add(port);
        return port;
    }
}
