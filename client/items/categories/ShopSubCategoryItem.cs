namespace Korvo.Game.Player.Categories;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Shop.Items;
using Korvo.Protocol;

/// <summary>A sub-category of the shop, with the special offers in a separate list.</summary>
public sealed class ShopSubCategoryItem(string id, DynamicConfig dynamicConfig) : SubCategoryItem(id, dynamicConfig)
{
    public List<ItemBase> Offers { get; } = [];

    public override void HandleItem(ItemBase itemBase) =>
        AddItemIfOwned(itemBase, itemBase is OfferStorePurchaseItem ? Offers : Items);

    public sealed class ShopSubCategoryFactory : Factory<string, ShopSubCategoryItem>;
}
