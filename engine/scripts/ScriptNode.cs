namespace Korvo.Engine;

/// <summary>
/// A step of a script, or a value for its steps. Each run of a script creates its own nodes, so they can store their
/// state in fields.
/// </summary>
public abstract class ScriptNode : IDisposable
{
    internal List<ControlInput> Entries { get; } = [];
    internal List<ControlOutput> Exits { get; } = [];
    internal List<ValueInput> Inputs { get; } = [];
    internal List<ValueOutput> Outputs { get; } = [];

    /// <summary>Defines the ports. Values in a script are assigned to the inputs in this order, or by name.</summary>
    protected abstract void Definition();

    /// <summary>Called when the script's object is destroyed. Must stop everything that the node has started.</summary>
    protected virtual void Uninstantiate() { }

    public virtual void Dispose() { }

    internal void DefinePorts() => Definition();

    internal void Terminate() => Uninstantiate();

    protected ControlInput ControlInput(string key, Func<Flow, ControlOutput> action) =>
        AddPort(Entries, new ControlInput { Key = key, Action = action });

    /// <summary>An entry point whose work takes several frames.</summary>
    protected ControlInput ControlInputRoutine(string key, Func<Flow, IEnumerator<object>> routine) =>
        AddPort(Entries, new ControlInput { Key = key, Routine = routine });

    protected ControlOutput ControlOutput(string key) => AddPort(Exits, new ControlOutput { Key = key });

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
