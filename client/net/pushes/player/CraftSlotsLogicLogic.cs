namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.DTO;

/// <summary>Takes how far the running crafts have come.</summary>
public sealed class CraftSlotsLogicLogic(AsyncDeserialize deserialize, CraftStorage craftStorage) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<List<CraftDto>>(jsonObject, record => craftStorage.UpdateCraftSlotTimestamp(record));
}
