namespace Korvo.Engine;

/// <summary>Method calls from a template, separated by ";": "Method", "object.Method" or "Method('text')".</summary>
public sealed class ActionList
{
    readonly List<Action> _calls = [];

    public int Count => _calls.Count;

    public void Add(Action call) => _calls.Add(call);

    public void Invoke()
    {
        foreach (var call in _calls.ToArray())
            Faults.RunSafely(call);
    }
}
