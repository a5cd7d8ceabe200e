namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Rewards;
using Korvo.Game.Skins;

/// <summary>The project's services for items, the inventory and rewards.</summary>
sealed class ItemServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(48, c => c.Bind<ItemFactory>());
        order.At(66, c => c.Bind<RewardModel>().WithInterfaces());
        order.At(75, c => c.Bind<SkinStorage>().WithInterfaces());
        order.At(78, c => c.Bind<ArtifactsStorage>().Cached());
        order.At(153, c => c.Bind<ItemHelper>().WithInterfaces());
        order.At(198, c => c.Bind<ArtifactsStorage>("Public").Cached());

        order.AtEnd(c => c.Bind<ItemArtifact.Factory>());
        order.AtEnd(c => c.Bind<SpellItem.Factory>());
        order.AtEnd(c => c.Bind<ItemSkin.Factory>());
        order.AtEnd(c => c.Bind<ItemSkin_clear.FactoryClear>());
        order.AtEnd(c => c.Bind<ItemDye.Factory>());
        order.AtEnd(c => c.Bind<ItemDye_clear.FactoryClear>());
        order.AtEnd(c => c.Bind<ItemTransmog.Factory>());
        order.AtEnd(c => c.Bind<ItemTransmog_clear.FactoryClear>());
        order.AtEnd(c => c.Bind<ItemShieldPattern.Factory>());
        order.AtEnd(c => c.Bind<ItemShieldPattern_clear.FactoryClear>());
    }
}
