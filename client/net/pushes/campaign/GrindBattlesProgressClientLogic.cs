/*
 * Stores the progress of the expeditions, refreshes the current mission and then notifies the game
 * and the UI.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Receives the unlocked expeditions and their difficulty levels.</summary>
public sealed class GrindBattlesProgressClientLogic(
    AsyncDeserialize deserialize,
    CampaignStorage campaignStorage,
    GrindBattlesStorage grindBattles,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerBattleProgression>(
            jsonObject,
            record =>
            {
                campaignStorage.UpdateGrinds(record);
                campaignStorage.SetGrindProgress(record);
                // Receives no record, so it comes after the two calls that store the new progress.
                grindBattles.UpdateCurrentMission();
                // The signal and the UI events carry no progress data. They come last, so that
                // listeners who read the storages find the new state.
                gameMessenger.RaiseEvent<MissionsUpdateSignal>(null);
                uiMessenger.Raise(UPDATE_MISSION_SCREEN);
                uiMessenger.Raise(BATTLE_RESULTS_DATA_UPDATED);
            }
        );
}
