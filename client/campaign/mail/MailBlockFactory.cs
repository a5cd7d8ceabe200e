namespace Korvo.Game.Mail;

/// <summary>Creates the blocks of a letter. Returns null for unknown types, which are not shown.</summary>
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
