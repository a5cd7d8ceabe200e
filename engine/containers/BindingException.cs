namespace Korvo.Engine;

/// <summary>Thrown if a container cannot resolve a service. The message lists the types that depend on it.</summary>
public sealed class BindingException(string problem) : Exception
{
    readonly List<Type> _neededBy = [];

    public override string Message =>
        _neededBy.Count == 0 ? problem : $"{problem}, needed by {string.Join(", needed by ", _neededBy)}";

    internal void AddNeededBy(Type type) => _neededBy.Add(type);
}
