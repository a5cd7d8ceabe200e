namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Mail;
using Korvo.UI;

/// <summary>The project's services for letters.</summary>
sealed class MailServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(51, c => c.Bind<MailBlockFactory>());
        order.AddAt(82, c => c.Bind<MailStorage>());
        order.AddAt(122, c => c.Bind<MailNotificationSource>().WithInterfaces());
        order.AddAt(137, c => c.Bind<MailController>().WithInterfaces());

        // The order does not matter.
        order.AddLast(c => c.Bind<MailData.Factory>());
    }
}
