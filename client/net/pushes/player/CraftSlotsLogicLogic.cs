namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>
/// Receives the progress of the running crafts. Also updates the UI, because its timers run independently.
/// </summary>
public sealed class CraftSlotsLogicLogic(
    AsyncDeserialize deserialize,
    CraftStorage craftStorage,
    UIMessenger uiMessenger
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<List<CraftDto>>(
            jsonObject,
            record =>
            {
                craftStorage.UpdateCraftSlotTimestamp(record);
                uiMessenger.Raise(GameEvents.CRAFT_DATA_UPDATED);
            }
        );
}
