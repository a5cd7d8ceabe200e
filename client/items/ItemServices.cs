/*
 * Registers the item factories, storages and controllers with the project's service order. AddTo
 * gives the long-lived services a number, because their place among other subsystems matters, and
 * adds the item context and the small factories without one. ItemFactory takes many of these
 * factories through its constructor, so removing a binding here can break it even if nothing else
 * names that factory.
 */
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
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(48, c => c.Bind<ItemFactory>());
        order.AddAt(55, c => c.Bind<CategoryFactory>());
        // SkinStorage takes ItemFactory as a Lazy and reads it only when a dye or pattern entry is
        // requested.
        order.AddAt(75, c => c.Bind<SkinStorage>().WithInterfaces());
        // This type is bound twice, here without a name and at 198 as "Public". ItemHelper's
        // constructor parameter carries no name, so it refers to this binding.
        order.AddAt(78, c => c.Bind<ArtifactsStorage>().WithOwnInstance());
        order.AddAt(120, c => c.Bind<ItemQualityNotificationSource>().WithInterfaces());
        order.AddAt(144, c => c.Bind<SkinController>().WithInterfaces());
        // At 153, this comes after the unnamed ArtifactsStorage at 78, which it changes.
        order.AddAt(153, c => c.Bind<ItemHelper>().WithInterfaces());
        order.AddAt(198, c => c.Bind<ArtifactsStorage>("Public").WithOwnInstance());

        order.AddLast(c => c.Bind<ItemContext>());
        order.AddLast(c => c.Bind<ItemArtifact.Services>());
        order.AddLast(c => c.Bind<ItemArtifact.Factory>());
        // ItemFactory uses this one for an ITEM record that comes with a chance, and
        // ItemArtifact.Factory without one, so both are bound.
        order.AddLast(c => c.Bind<ChanceItemArtifact.FactoryChance>());
        order.AddLast(c => c.Bind<SpellItem.Factory>());
        order.AddLast(c => c.Bind<ChanceSpellItem.FactoryChance>());
        order.AddLast(c => c.Bind<ItemCatalyst.Factory>());
        order.AddLast(c => c.Bind<ChanceItemCatalyst.FactoryChance>());
        order.AddLast(c => c.Bind<ItemCraftBooster.Factory>());
        order.AddLast(c => c.Bind<ChanceItemCraftBooster.FactoryChance>());
        order.AddLast(c => c.Bind<RuneItem.Factory>());
        order.AddLast(c => c.Bind<RuneEffectEntity.Factory>());
        order.AddLast(c => c.Bind<EnchantmentItem.Factory>());
        order.AddLast(c => c.Bind<AccelerationScrollItem.Factory>());
        order.AddLast(c => c.Bind<ItemChest.Factory>());
        order.AddLast(c => c.Bind<ItemTypeRewardItem.Factory>());
        // GetBoost calls this factory even when it finds no config, and then passes a null
        // template.
        order.AddLast(c => c.Bind<BoostBaseItem.Factory>());
        order.AddLast(c => c.Bind<PremiumAccountItem.Factory>());
        order.AddLast(c => c.Bind<SuperPremiumAccountItem.Factory>());
        order.AddLast(c => c.Bind<EventAccountItem.Factory>());
        order.AddLast(c => c.Bind<EloRatingItem.Factory>());
        order.AddLast(c => c.Bind<ItemEmoticon.Factory>());
        order.AddLast(c => c.Bind<ItemGrindBattleProgress.Factory>());
        order.AddLast(c => c.Bind<ItemSkin.Factory>());
        // The FactoryClear types serve ItemFactory's GetReset methods, for skins, dyes, transmogs
        // and shield patterns.
        order.AddLast(c => c.Bind<ItemSkin_clear.FactoryClear>());
        order.AddLast(c => c.Bind<ItemDye.Factory>());
        order.AddLast(c => c.Bind<ItemDye_clear.FactoryClear>());
        order.AddLast(c => c.Bind<ItemTransmog.Factory>());
        order.AddLast(c => c.Bind<ItemTransmog_clear.FactoryClear>());
        order.AddLast(c => c.Bind<ItemShieldPattern.Factory>());
        order.AddLast(c => c.Bind<ItemShieldPattern_clear.FactoryClear>());
        // ItemFactory takes none of the category factories from here on.
        order.AddLast(c => c.Bind<CategoryItem.Factory>());
        order.AddLast(c => c.Bind<MainCategoryItem.MainCategoryFactory>());
        order.AddLast(c => c.Bind<SubCategoryItem.SubCategoryFactory>());
        order.AddLast(c => c.Bind<ShopMainCategoryItem.ShopMainCategoryFactory>());
        order.AddLast(c => c.Bind<ShopSubCategoryItem.ShopSubCategoryFactory>());
    }
}
