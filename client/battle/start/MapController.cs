/*
 * Turns three UI messages into battle starts: a mission, the same as an auto battle, or a PvP
 * rating battle. Both mission messages share one method, which looks the mission up by the id they
 * carry and starts it only if it is found. The subscriptions begin in the constructor and last
 * until Dispose.
 */
namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Starts battles when the map sends a UI message for them.</summary>
public sealed class MapController : IDisposable
{
    readonly CampaignStorage _campaignStorage;
    readonly BattleStarterController _battleStarter;
    readonly CompositeDisposable _subscriptions = new();

    public MapController(
        UIMessenger uiMessenger,
        CampaignStorage campaignStorage,
        BattleStarterController battleStarter
    )
    {
        _campaignStorage = campaignStorage;
        _battleStarter = battleStarter;
        _subscriptions.Add(uiMessenger.Subscribe(TRY_START_MISSION, message => Start(message, isAutoBattle: false)));
        _subscriptions.Add(
            uiMessenger.Subscribe(TRY_START_AUTO_MISSION, message => Start(message, isAutoBattle: true))
        );
        _subscriptions.Add(
            uiMessenger.Subscribe(TRY_START_RATING_BATTLE, _ => battleStarter.TryStartPvPRatingBattle())
        );
    }

    public void Dispose() => _subscriptions.Dispose();

    void Start(UIMessage message, bool isAutoBattle)
    {
        if (message.Parameters.Length != 1)
            VantorLog.LogError(LogCategory.UI, "Incorrect battle data!");
        // Without parameters nothing starts. With two or more, the error above is logged, yet the
        // first still serves as the id.
        if (message.Parameters is not [var id, ..])
            return;
        // Ignores unknown missions: if the mission is null, TryStartMission starts the boss battle of the clan.
        if (_campaignStorage.FindMissionByName(id) is { } mission)
            _battleStarter.TryStartMission(mission, isAutoBattle, checkPlayerHeroes: true);
        else
            VantorLog.LogError(LogCategory.UI, $"Mission {id} not found!");
    }
}
