namespace Korvo.Engine;

/// <summary>
/// Calls that a template has authored: "Method", "object.Method", "Method('text')", several separated by ";".
/// </summary>
public sealed class ActionList
{
    readonly List<Action> _calls = [];

    public int Count => _calls.Count;

    public void Add(Action call) => _calls.Add(call);

    public void Invoke()
    {
        foreach (var call in _calls.ToArray())
            Faults.Guard(call);
    }
}
