/*
 * Distributes one pushed container to three receivers in a fixed order: the store's references,
 * the shop's storage and the shop's controller.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Shop;

/// <summary>Receives the products that the player can buy.</summary>
public sealed class UpdatePersonalStoreLogic(
    AsyncDeserialize deserialize,
    PersonalStoreReferncesStorage store,
    ShopStorage shop,
    ShopController shopController
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PersonalStoreContainer>(
            jsonObject,
            record =>
            {
                store.UpdateData(record);
                shop.UpdateInternalStorage(record);
                // Runs last, when both storages have already been given the same record.
                shopController.GetAdditionalProducts(record);
            }
        );
}
