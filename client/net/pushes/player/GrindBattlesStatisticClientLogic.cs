/*
 * Stores the wins in CampaignStorage, then tells the UI to update the mission screen.
 */
namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Takes how often the player has won each expedition.</summary>
public sealed class GrindBattlesStatisticClientLogic(AsyncDeserialize deserialize, CampaignStorage campaignStorage, UIMessenger uiMessenger) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PlayerBattleStatistic>(jsonObject, record =>
    {
        campaignStorage.SetGrindStatistic(record);
        // The message names only the event and holds no wins, so the storage has to be written
        // first.
        uiMessenger.RaiseEvent(new UIMessage(UIEvents.UIEventsName.UPDATE_MISSION_SCREEN));
    });
}
