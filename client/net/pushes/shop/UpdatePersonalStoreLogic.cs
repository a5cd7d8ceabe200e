namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Shop;

/// <summary>Takes what the player can buy now.</summary>
public sealed class UpdatePersonalStoreLogic(AsyncDeserialize deserialize, PersonalStoreReferncesStorage store) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PersonalStoreContainer>(jsonObject, record => store.references = record);
}
