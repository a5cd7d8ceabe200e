namespace Korvo.App;

using Korvo.MiniGame;

/// <summary>The project's services for crafting by hand at the forge.</summary>
sealed class ForgeServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(209, c => c.Bind<MiniGameRequestsStorage>().WithInterfaces());
        order.AddAt(210, c => c.Bind<MiniGameRequestsController>().WithInterfaces());
        order.AddAt(211, c => c.Bind<MiniGameService>().WithInterfaces());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<UncollectedItem>().WithInterfaces());
        order.AddLast(c => c.Bind<MiniGameRequestEntity.Factory>());
    }
}
