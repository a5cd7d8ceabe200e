namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for what players invest in.</summary>
sealed class InvestmentServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // The number determines the position among all services of the project.
        order.Add(152, c => c.Bind<InvestmentsController>().WithInterfaces());
        order.AddLast(c => c.Bind<InvestmentEntity.Factory>());
    }
}
