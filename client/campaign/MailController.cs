/*
 * Keeps the player's letters as one list, which each update replaces whole before
 * MAIL_DATA_UPDATED tells the listeners.
 */
namespace Korvo.Game.Mail;

using Korvo.Const;
using Korvo.UI;

/// <summary>The player's letters.</summary>
public sealed class MailController(UIMessenger uiMessenger)
{
    public List<MailDto> Mails { get; private set; } = [];

    public void ProcessNewMailData(List<MailDto> mails)
    {
        Mails = mails;
        uiMessenger.RaiseEvent(new UIMessage(GameEvents.MAIL_DATA_UPDATED));
    }
}
