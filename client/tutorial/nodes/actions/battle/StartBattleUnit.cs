/*
 * Looks for the mission in the campaign by name, otherwise creates one with that name as its id,
 * and hands it to BattleStarterController. The script moves on as soon as TryStartMission returns,
 * whether or not a battle starts. A refusal is reported through OnStartRefused.
 */
namespace Korvo.Tutorial;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;

/// <summary>Starts a mission, even if it is not on the map.</summary>
public sealed class StartBattleUnit : TutorialUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> MissionName;
    BattleStarterController _battleStarterController;
    CampaignStorage _campaignStorage;
    PVEMission.PVEMissionFactory _missionFactory;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(
        BattleStarterController battleStarterController,
        CampaignStorage campaignStorage,
        PVEMission.PVEMissionFactory missionFactory,
        GameMessenger gameMessenger
    )
    {
        _battleStarterController = battleStarterController;
        _campaignStorage = campaignStorage;
        _missionFactory = missionFactory;
        _gameMessenger = gameMessenger;
    }

    protected override void Definition()
    {
        base.Definition();
        MissionName = ValueInput(nameof(MissionName), "");
    }

    protected override void InnerAction()
    {
        string name = _flow.GetValue(MissionName);
        // For a mission that is not on the map, its id is enough to start it.
        var mission = _campaignStorage.FindMissionByName(name) ?? _missionFactory.Create(new MissionDTO { Id = name });
        if (mission == null)
        {
            VantorLog.LogError(LogCategory.BATTLE, $"Tutor {_flow.Runner.Name} Mission with name {name} not found!");
            // Enter still returns the exit, so the script goes on without a battle. OnStartRefused
            // is not called here, so no LessonBattleRefusedSignal is raised either.
            return;
        }

        _battleStarterController.TryStartMission(
            mission,
            isAutoBattle: false,
            checkPlayerHeroes: false,
            onFailStart: OnStartRefused
        );
    }

    void OnStartRefused(Action showReason)
    {
        // Runs before the signal, so handlers of the signal act after the reason was shown. If it
        // throws, the signal is not raised.
        showReason();
        _gameMessenger.RaiseEvent(new LessonBattleRefusedSignal());
    }
}
