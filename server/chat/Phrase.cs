namespace Korvo.LocalServer;

/// <summary>
/// A bot's message. It is stored as the key of a text, so that each player reads it in his language.
/// </summary>
public sealed class Phrase
{
    public required string Key;

    /// <summary>The values for the first placeholders {0}, {1} … of the text: names, and amounts as numbers.</summary>
    public List<object> Words = [];

    /// <summary>The keys of names to translate, for the placeholders after those of <see cref="Words"/>.</summary>
    public List<string> Names = [];

    public string Translate(Texts texts) => texts.Format(Key, [.. Words, .. Names.Select(name => texts[name])]);
}
