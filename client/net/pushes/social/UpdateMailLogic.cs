/*
 * Converts a pushed list of mails and hands the whole list to MailController.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Mail;

public sealed class UpdateMailLogic(AsyncDeserialize deserialize, MailController mail) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<List<MailDto>>(jsonObject, mail.ProcessNewMailData);
}
