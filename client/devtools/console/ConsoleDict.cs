namespace Korvo.DevTools;

using System.Globalization;

/// <summary>The named arguments of a command, such as "spawn unit hero_1 level 5".</summary>
[Unused]
public sealed class ConsoleDict
{
    readonly Dictionary<string, string> _values = [];

    /// <param name="words">
    /// The command, followed by the name and the value of each argument. If a value is missing, all arguments are
    /// ignored.
    /// </param>
    public ConsoleDict(IReadOnlyList<string> words)
    {
        if (words.Count % 2 == 0)
            return;
        for (int i = 1; i < words.Count; i += 2)
            _values[words[i]] = words[i + 1];
    }

    public bool Get(string name, out string value) => _values.TryGetValue(name, out value);

    public bool Get(string name, out int value)
    {
        value = 0;
        return Get(name, out string text)
            && int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value);
    }

    public bool Get(string name, out float value)
    {
        value = 0;
        return Get(name, out string text)
            && float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
    }

    public bool Compare(ConsoleDict other) =>
        other != null
        && _values.Count == other._values.Count
        && _values.All(entry => other.Get(entry.Key, out string value) && value == entry.Value);
}
