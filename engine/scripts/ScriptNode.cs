namespace Korvo.Engine;

/// <summary>
/// One step of a script, or one value that its steps ask for. It belongs to one running script, so it may keep what it
/// needs in its fields.
/// </summary>
public abstract class ScriptNode : IDisposable
{
    internal List<ControlInput> Entries { get; } = [];
    internal List<ControlOutput> Exits { get; } = [];
    internal List<ValueInput> Inputs { get; } = [];
    internal List<ValueOutput> Outputs { get; } = [];

    /// <summary>
    /// Defines the ports. Scripts write values in the order in which they are defined here, or by their names.
    /// </summary>
    protected abstract void Definition();

    /// <summary>The script's object is destroyed: nothing may go on.</summary>
    protected virtual void Uninstantiate() { }

    public virtual void Dispose() { }

    internal void Define() => Definition();

    internal void End() => Uninstantiate();

    protected ControlInput ControlInput(string key, Func<Flow, ControlOutput> action) =>
        Keep(Entries, new ControlInput { Key = key, Action = action });

    /// <summary>A way in that takes time.</summary>
    protected ControlInput ControlInputRoutine(string key, Func<Flow, IEnumerator<object>> routine) =>
        Keep(Entries, new ControlInput { Key = key, Routine = routine });

    protected ControlOutput ControlOutput(string key) => Keep(Exits, new ControlOutput { Key = key });

    protected ValueInput<T> ValueInput<T>(string key, T value = default) => Keep(Inputs, new ValueInput<T>(key, value));

    protected ValueOutput ValueOutput<T>(string key, Func<Flow, T> read) =>
        Keep(
            Outputs,
            new ValueOutput
            {
                Key = key,
                Type = typeof(T),
                Read = flow => read(flow),
            }
        );

    static TPort Keep<TPort, TKept>(List<TKept> ports, TPort port)
        where TPort : TKept
    {
        ports.Add(port);
        return port;
    }
}
