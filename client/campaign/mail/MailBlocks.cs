namespace Korvo.Game.Mail;

using Korvo.Core.DataProvider;

/// <summary>A block of a letter. The UI selects the template by the class of the block.</summary>
[IsBase]
public abstract class MailBlockBase;

public sealed class MailBlockTitle(TitleBlock block) : MailBlockBase
{
    public string Title => block.Title;
    public string TitelImage => block.Image;
    public string Sender => block.Sender;

    [Unused]
    public long ArrivalTime => block.SendTime;
    public bool IsNeedShowImage => !string.IsNullOrEmpty(block.Image);
}

public sealed class MailBlockText(TextMailBlockDto block) : MailBlockBase
{
    public string Text => block.text;
}

public sealed class MailBlockHyperLink(HyperlinkMailBlockDto block) : MailBlockBase
{
    public string Link => block.link;
    public string Alias => block.alias;

    /// <summary>The address and the text of the link.</summary>
    [Unused]
    public List<string> LinkData => [block.link, block.alias];
}
