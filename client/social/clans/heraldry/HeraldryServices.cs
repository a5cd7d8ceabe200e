namespace Korvo.App;

using Korvo.Social;

/// <summary>The project's services for the emblems of clans.</summary>
sealed class HeraldryServices : IProjectServices
{
    public void AddTo(ServiceOrder order) => order.AddAt(99, c => c.Bind<ClanLogoStorage>());
}
