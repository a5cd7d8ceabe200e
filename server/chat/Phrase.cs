namespace Korvo.LocalServer;

/// <summary>
/// Something that a neighbour says. It is kept by the key of its text, so that everybody hears it in his own language.
/// </summary>
public sealed class Phrase
{
    public required string Key;

    /// <summary>What takes the first places {0}, {1} … in the text: names, and amounts as numbers.</summary>
    public List<object> Words = [];

    /// <summary>The keys of names, which take the places after the words.</summary>
    public List<string> Names = [];

    public string Translate(Texts texts) => texts.Fill(Key, [.. Words, .. Names.Select(name => texts[name])]);
}
