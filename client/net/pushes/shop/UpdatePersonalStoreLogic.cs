namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;

/// <summary>Takes what the player can buy now.</summary>
public sealed class UpdatePersonalStoreLogic(AsyncDeserialize deserialize, PersonalStoreReferncesStorage store, ShopStorage shop, ItemFactory itemFactory)
    : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PersonalStoreContainer>(jsonObject, record =>
    {
        store.references = record;
        shop.Items = [.. (record.StoreOffers ?? []).Select(entry => new InternalStorePurchaseItem(entry, itemFactory))];
    });
}
