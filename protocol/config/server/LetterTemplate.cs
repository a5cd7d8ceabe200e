namespace Korvo.Protocol;

/// <summary>A letter that the server can send. It contains text keys. The texts can have places such as {0}.</summary>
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

    /// <summary>The requirements for sending the letter by itself. Null if another rule sends it.</summary>
    public List<ShortItemDto> Requirements;

    /// <summary>The seconds until the letter expires.</summary>
    public int SecondsToStay;
}
