namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for what players invest in.</summary>
sealed class InvestmentServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(152, c => c.Bind<InvestmentsController>().WithInterfaces());
        order.AddLast(c => c.Bind<InvestmentEntity.Factory>());
    }
}
