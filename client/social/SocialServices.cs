namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for chat, friends and clans.</summary>
sealed class SocialServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(152, c => c.Bind<InvestmentsController>().WithInterfaces());
        order.At(204, c => c.Bind<ClansController>());
        order.At(205, c => c.Bind<ClansStorage>().WithInterfaces());

        order.AtEnd(c => c.Bind<BaseClanCategory.CategoryFactory>());
    }
}
