namespace Korvo.App;

using Korvo.MiniGame;

/// <summary>The project's services for crafting by hand at the forge.</summary>
sealed class ForgeServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(209, c => c.Bind<MiniGameRequestsStorage>().WithInterfaces());
        order.At(210, c => c.Bind<MiniGameRequestsController>().WithInterfaces());
        order.AtEnd(c => c.Bind<UncollectedItem>().WithInterfaces());
        order.At(211, c => c.Bind<MiniGameService>().WithInterfaces());
        order.AtEnd(c => c.Bind<MiniGameRequestEntity.Factory>());
    }
}
