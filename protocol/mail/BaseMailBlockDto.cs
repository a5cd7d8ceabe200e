namespace Korvo.Game.Mail;

/// <summary>A text or a link in the body of a letter.</summary>
[Discriminator("type")]
public class BaseMailBlockDto
{
    public MailBlockType type;
}

[Variant(MailBlockType.Text)]
public sealed class TextMailBlockDto : BaseMailBlockDto
{
    public string text;
}

[Variant(MailBlockType.HyperLink)]
public sealed class HyperlinkMailBlockDto : BaseMailBlockDto
{
    public string link;
    public string alias;

    public HyperlinkMailBlockDto() => type = MailBlockType.HyperLink;
}

public enum MailBlockType
{
    Text = 0,
    HyperLink = 1,
}
