namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Mail;
using Korvo.UI;

/// <summary>The project's services for letters.</summary>
sealed class MailServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.Add(51, c => c.Bind<MailBlockFactory>());
        order.Add(82, c => c.Bind<MailStorage>());
        order.Add(122, c => c.Bind<MailNotificationSource>().WithInterfaces());
        order.Add(137, c => c.Bind<MailController>().WithInterfaces());
        order.AddLast(c => c.Bind<MailData.Factory>());
    }
}
