namespace Korvo.App;

using Korvo.MiniGame;

/// <summary>The project's services for crafting by hand at the forge.</summary>
sealed class ForgeServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.Add(209, c => c.Bind<MiniGameRequestsStorage>().WithInterfaces());
        order.Add(210, c => c.Bind<MiniGameRequestsController>().WithInterfaces());
        order.AddLast(c => c.Bind<UncollectedItem>().WithInterfaces());
        order.Add(211, c => c.Bind<MiniGameService>().WithInterfaces());
        order.AddLast(c => c.Bind<MiniGameRequestEntity.Factory>());
    }
}
