namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Mail;
using Korvo.UI;

/// <summary>The project's services for letters.</summary>
sealed class MailServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(51, c => c.Bind<MailBlockFactory>());
        order.At(82, c => c.Bind<MailStorage>());
        order.At(122, c => c.Bind<MailNotificationSource>().WithInterfaces());
        order.At(137, c => c.Bind<MailController>().WithInterfaces());
        order.AtEnd(c => c.Bind<MailData.Factory>());
    }
}
