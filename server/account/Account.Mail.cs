namespace Korvo.LocalServer;

using Korvo.Game.Mail;

public sealed partial class Account
{
    /// <summary>The oldest first. One that has run out is gone, whether it was emptied or not.</summary>
    public List<MailDto> Letters => Get<List<MailDto>>();

    /// <summary>The letters that come once only, as far as they have come.</summary>
    public List<string> LettersSent => Get<List<string>>();
}
