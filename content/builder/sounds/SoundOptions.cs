namespace Korvo.ContentBuilder.Sounds;

using System.Globalization;

/// <summary>The options of a sound or of an instrument in a recipe, such as "volume 0.5, group vca:/MUSIC".</summary>
sealed class SoundOptions
{
    readonly Dictionary<string, string> _values;
    readonly HashSet<string> _unread = [];

    /// <param name="common">Options that apply unless the text has other values.</param>
    /// <exception cref="FormatException">An option has no value.</exception>
    public SoundOptions(IEnumerable<string> text, SoundOptions common = null)
    {
        _values = common == null ? [] : new(common._values);
        foreach (string option in text)
        {
            if (option.Split(' ', 2) is not [var name, var value])
                throw new FormatException($"\"{option}\" needs a value");
            _values[name] = value.Trim();
            _unread.Add(name);
        }
    }

    public string GetText(string name)
    {
        _unread.Remove(name);
        return _values.GetValueOrDefault(name);
    }

    public float GetNumber(string name, float defaultValue = 0) =>
        GetText(name) is { } text ? ParseNumber(text) : defaultValue;

    public static float ParseNumber(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
            ? number
            : throw new FormatException($"\"{text}\" is not a number");

    /// <exception cref="FormatException">An option was never read, so it is probably misspelt.</exception>
    public void ThrowIfUnused()
    {
        if (_unread.Count > 0)
            throw new FormatException($"unknown option \"{_unread.First()}\"");
    }
}
