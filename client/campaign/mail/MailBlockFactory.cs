namespace Korvo.Game.Mail;

/// <summary>Makes the parts of a letter. What it does not know is left out.</summary>
public sealed class MailBlockFactory
{
    public MailBlockBase GetMailBlock(BaseMailBlockDto block) =>
        block switch
        {
            TextMailBlockDto text => new MailBlockText(text),
            HyperlinkMailBlockDto link => new MailBlockHyperLink(link),
            _ => null,
        };

    public MailBlockTitle GetTitleBlock(TitleBlock block) => new(block);
}
