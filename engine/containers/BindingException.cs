namespace Korvo.Engine;

/// <summary>A container cannot give what was asked for; the message names everything that needed it.</summary>
public sealed class BindingException(string problem) : Exception
{
    readonly List<Type> _neededBy = [];

    public override string Message =>
        _neededBy.Count == 0 ? problem : $"{problem}, needed by {string.Join(", needed by ", _neededBy)}";

    internal void AddNeededBy(Type type) => _neededBy.Add(type);
}
