/*
 * Waits for the AdditionalBattleEndUpdate message, then fills BattleEnd with the current mission,
 * the next one, and the flags for replaying, repeating and continuing. The missions are set first,
 * because the flags are derived from them. Results of battle types without a mission leave all of
 * these values untouched.
 */
namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.Remote;

/// <summary>After a mission, determines whether it can be repeated, and which mission is next.</summary>
public sealed class MissionBattleEndUpdater : IDisposable
{
    readonly BattleEnd _battleEnd;
    readonly CampaignStorage _campaignStorage;
    readonly SmallQuestEntity _smallQuest;
    readonly IDisposable _subscription;

    public MissionBattleEndUpdater(
        BattleMessenger battleMessenger,
        BattleEnd battleEnd,
        CampaignStorage campaignStorage,
        SmallQuestEntity smallQuest = null
    )
    {
        _battleEnd = battleEnd;
        _campaignStorage = campaignStorage;
        _smallQuest = smallQuest;
        _subscription = battleMessenger.Subscribe<AdditionalBattleEndUpdate>(Update);
        // Set after subscribing, so that a result sent in response to this flag reaches Update.
        battleEnd.IsAdditionalDataReceived.Value = true;
    }

    public void Dispose() => _subscription.Dispose();

    void Update(AdditionalBattleEndUpdate signal)
    {
        var result = signal.BattleResultModel;
        // The range depends on the numeric order of BattleType: a value placed between GRIND and
        // LABYRINTH is included too.
        bool hasMission =
            result.BattleType
            is BattleType.PVE
                or BattleType.TUTORIAL
                or >= BattleType.GRIND
                and <= BattleType.LABYRINTH;
        if (!hasMission)
            return;

        // The mission of a small quest comes from the injected entity instead of the campaign, and
        // is null without that entity.
        _battleEnd.CurrentMission =
            _battleEnd.BattleType == BattleType.SMALL_QUEST
                ? _smallQuest?.Mission
                : _campaignStorage.FindMissionByName(result.MissionId);
        var mission = _battleEnd.CurrentMission;
        // If there is no current mission, NextMission keeps its earlier value; a mission that is
        // not a BaseMission sets it to null.
        if (mission != null)
            _battleEnd.NextMission = FindNextPveMission(mission as BaseMission);
        if (HasExpired(result, _battleEnd.NextMission))
            _battleEnd.NextMission = null;

        _battleEnd.IsCanReplayBattle =
            mission != null && !HasExpired(result, mission) && result.Status == BattleEnd.Lose;
        // The two flags exclude each other: a lost GrindMission that can be replayed is not also
        // repeatable, while a won one is.
        _battleEnd.IsCanRepeatGrindBattle = !_battleEnd.IsCanReplayBattle && mission is GrindMission;
        _battleEnd.IsCanStartNextBattle = _battleEnd.NextMission != null && result.Status == BattleEnd.Win;
    }

    /// <summary>Whether an event battle or daily battle has expired, perhaps while it was being fought.</summary>
    static bool HasExpired(BattleResultModel result, IMission mission) =>
        result.BattleType is BattleType.EVENT or BattleType.DAILY or BattleType.DAILY_SIDE
        && mission is BaseMission { IsCanStartMission: false };

    /// <summary>The next mission that the server would accept. Completed ones are skipped.</summary>
    BaseMission FindNextPveMission(BaseMission mission) =>
        mission
            ?.NextMissionsId?.Select(_campaignStorage.FindMissionByName)
            .FirstOrDefault(next => next is (PVEMission or PVEBossMission) and { ShowCompletedState: false });
}
