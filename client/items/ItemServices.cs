namespace Korvo.App;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.Player.Items;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Skins;
using Korvo.GrindBattles;

/// <summary>The project's services for items and the inventory.</summary>
sealed class ItemServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(48, c => c.Bind<ItemFactory>());
        order.At(55, c => c.Bind<CategoryFactory>());
        order.At(75, c => c.Bind<SkinStorage>().WithInterfaces());
        order.At(78, c => c.Bind<ArtifactsStorage>().Cached());
        order.At(120, c => c.Bind<ItemQualityNotificationSource>().WithInterfaces());
        order.At(144, c => c.Bind<SkinController>().WithInterfaces());
        order.At(153, c => c.Bind<ItemHelper>().WithInterfaces());
        order.At(198, c => c.Bind<ArtifactsStorage>("Public").Cached());

        order.AtEnd(c => c.Bind<ItemContext>());
        order.AtEnd(c => c.Bind<ItemArtifact.Services>());
        order.AtEnd(c => c.Bind<ItemArtifact.Factory>());
        order.AtEnd(c => c.Bind<ChanceItemArtifact.FactoryChance>());
        order.AtEnd(c => c.Bind<SpellItem.Factory>());
        order.AtEnd(c => c.Bind<ChanceSpellItem.FactoryChance>());
        order.AtEnd(c => c.Bind<ItemCatalyst.Factory>());
        order.AtEnd(c => c.Bind<ChanceItemCatalyst.FactoryChance>());
        order.AtEnd(c => c.Bind<ItemCraftBooster.Factory>());
        order.AtEnd(c => c.Bind<ChanceItemCraftBooster.FactoryChance>());
        order.AtEnd(c => c.Bind<RuneItem.Factory>());
        order.AtEnd(c => c.Bind<RuneEffectEntity.Factory>());
        order.AtEnd(c => c.Bind<EnchantmentItem.Factory>());
        order.AtEnd(c => c.Bind<AccelerationScrollItem.Factory>());
        order.AtEnd(c => c.Bind<ItemChest.Factory>());
        order.AtEnd(c => c.Bind<ItemTypeRewardItem.Factory>());
        order.AtEnd(c => c.Bind<BoostBaseItem.Factory>());
        order.AtEnd(c => c.Bind<PremiumAccountItem.Factory>());
        order.AtEnd(c => c.Bind<SuperPremiumAccountItem.Factory>());
        order.AtEnd(c => c.Bind<EventAccountItem.Factory>());
        order.AtEnd(c => c.Bind<EloRatingItem.Factory>());
        order.AtEnd(c => c.Bind<ItemEmoticon.Factory>());
        order.AtEnd(c => c.Bind<ItemGrindBattleProgress.Factory>());
        order.AtEnd(c => c.Bind<ItemSkin.Factory>());
        order.AtEnd(c => c.Bind<ItemSkin_clear.FactoryClear>());
        order.AtEnd(c => c.Bind<ItemDye.Factory>());
        order.AtEnd(c => c.Bind<ItemDye_clear.FactoryClear>());
        order.AtEnd(c => c.Bind<ItemTransmog.Factory>());
        order.AtEnd(c => c.Bind<ItemTransmog_clear.FactoryClear>());
        order.AtEnd(c => c.Bind<ItemShieldPattern.Factory>());
        order.AtEnd(c => c.Bind<ItemShieldPattern_clear.FactoryClear>());
        order.AtEnd(c => c.Bind<CategoryItem.Factory>());
        order.AtEnd(c => c.Bind<MainCategoryItem.MainCategoryFactory>());
        order.AtEnd(c => c.Bind<SubCategoryItem.SubCategoryFactory>());
        order.AtEnd(c => c.Bind<ShopMainCategoryItem.ShopMainCategoryFactory>());
        order.AtEnd(c => c.Bind<ShopSubCategoryItem.ShopSubCategoryFactory>());
    }
}
