namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for what players invest in.</summary>
sealed class InvestmentServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(152, c => c.Bind<InvestmentsController>().WithInterfaces());
        order.AtEnd(c => c.Bind<InvestmentEntity.Factory>());
    }
}
