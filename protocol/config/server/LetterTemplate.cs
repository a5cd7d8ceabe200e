namespace Korvo.Protocol;

/// <summary>A letter that the server can send. Its texts are keys, and can contain placeholders such as {0}.</summary>
public sealed class LetterTemplate
{
    public string Id;
    public string Title;
    public string Text;
    public string Sender;
    public string Image;
    public string Icon;
    public string Category;

    /// <summary>The page of the server that the letter links to; null for none.</summary>
    public string Page;

    /// <summary>The key of the link's text.</summary>
    public string PageName;

    public List<ShortItemDto> Gives = [];

    /// <summary>
    /// Players who meet these requirements get the letter automatically. Null if another rule sends the letter.
    /// </summary>
    public List<ShortItemDto> Requirements;

    /// <summary>The seconds until the letter expires.</summary>
    public int SecondsToStay;
}
