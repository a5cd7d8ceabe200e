namespace Korvo.Protocol;

/// <summary>
/// A letter that the server can post. Texts go by their keys, and may have places such as {0} for what the occasion
/// adds.
/// </summary>
public sealed class LetterTemplate
{
    public string Id;
    public string Title;
    public string Text;
    public string Sender;
    public string Image;
    public string Icon;
    public string Category;

    /// <summary>A page of the server; null for none.</summary>
    public string Page;

    /// <summary>The words that lead to the page.</summary>
    public string PageName;

    public List<ShortItemDto> Gives = [];

    /// <summary>
    /// It comes by itself as soon as the player has come so far; null if something else must post it.
    /// </summary>
    public List<ShortItemDto> Requirements;

    public int SecondsToStay;
}
