namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Tutorial;

/// <summary>The project's services for the tutorial.</summary>
sealed class TutorialServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(54, c => c.Bind<TutorialController>().WithInterfaces());
        order.AddLast(c => c.Bind<QuietMoments>().WithInterfaces());
    }
}
