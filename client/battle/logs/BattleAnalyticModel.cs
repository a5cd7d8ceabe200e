/*
 * Gathers a battle's course through the subscriptions made in Initialize and reports the result
 * when SendBattleLogSignal arrives. While the battle runs, OnStatusChanged opens an entry in
 * _roundsData for each round, and OnUnitDied and OnSpellCasted add to the current one. At the end,
 * SendBattleEndLog turns these entries into text fields with GetDataForLogs, sends a general event
 * and then chooses the events for the battle type, leaving missions and the labyrinth to methods
 * of their own. Nothing clears _roundsData, so an instance with a battle model suits a single
 * battle.
 */
namespace Korvo.Battle.Model;

using DailyMissions;
using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.Logging;
using Korvo.Remote;

/// <summary>
/// Records which heroes fought and died in each round and which spells were cast, and sends this to analytics after the
/// battle. Each round has its own event, which contains the heroes of the whole battle in expeditions and the labyrinth.
/// Automatic battles are reported by another instance in the town, without a battle model and an invite.
/// </summary>
public sealed partial class BattleAnalyticModel(
    BattleMessenger battleMessenger,
    UnitStorage unitStorage,
    CampaignStorage campaignStorage,
    TowerStorage towerStorage,
    LadderStorage ladderStorage,
    PvPMatchmakingModel matchmaking,
    AccountInfoStorage accountInfoStorage,
    DailyMissionsController dailyMissionsController,
    LabyrinthController labyrinthController,
    RemoteBattleModel battleModel = null,
    BattleInviteCallbackModel invite = null,
    SmallQuestEntity smallQuest = null
) : IInitializable, IDisposable
{
    const string ACCOUNT_INFO_APPSFLYER = "af_{0}";

    readonly CompositeDisposable _subscriptions = new();

    /// <summary>The cell of the labyrinth in which this battle is fought; null in other battles.</summary>
    BattleLabyrinthCell _currentBattleCell;

    static PrecreatedLogs Events => VantorLog.PrecreatedLogs;
    string BattleId => invite?.InviteKey ?? "";
    IEnumerable<Campaign> Campaigns => campaignStorage.MapRegions.SelectMany(region => region.Campaigns);
    /// <summary>
    /// Looks only into the first region, so it is null if there are no regions or if the first one
    /// has no campaigns, even when later regions have some.
    /// </summary>
    Campaign FirstCampaign => campaignStorage.MapRegions.FirstOrDefault()?.Campaigns.FirstOrDefault();

    /// <summary>
    /// Call it once: a second call would subscribe the handlers again, and each death and spell
    /// would be counted twice.
    /// </summary>
    public void Initialize()
    {
        // OnStatusChanged reads battleModel without a check, so it is subscribed only if there is
        // one. Without it, _roundsData stays empty, CurrentRound is null, and the handlers for
        // deaths and spells record nothing.
        if (battleModel != null)
            _subscriptions.Add(battleModel.Status.Subscribe(OnStatusChanged));
        _subscriptions.Add(battleMessenger.Subscribe<BattleUnitDiedSignal>(OnUnitDied));
        _subscriptions.Add(battleMessenger.Subscribe<SpellCastedSignal>(OnSpellCasted));
        _subscriptions.Add(
            battleMessenger.Subscribe<SendBattleLogSignal>(signal => SendBattleEndLog(signal.BattleResultModel))
        );

        // Reports that the player has started a mission that no other mission unlocks.
        var mission = GetMissionAndCampaign(invite?.MissionName).Mission;
        // If no mission matches the invite's name, mission is null and the pattern fails, so
        // nothing is sent.
        bool isOpenWithoutPrevious = mission is { PreviousMissionId: null or "", State: MissionState.Active };
        if (isOpenWithoutPrevious)
            SendOneTimeAppsflyerEvent(missionName: mission.ID, eventName: mission.ID);
        // The cell is taken at the start and kept for SendLabyrinthEnd. It stays null if there is
        // no labyrinth or if the active cell is not a battle cell.
        if (invite?.Type == BattleType.LABYRINTH)
            _currentBattleCell = labyrinthController.LabyrinthEntity?.GetActiveCell() as BattleLabyrinthCell;
    }

    public void Dispose() => _subscriptions.Dispose();

    void SendBattleEndLog(BattleResultModel result)
    {
        var isWin = result.Status == BattleEnd.Win;
        // Joins all rounds into one set of fields. If A and B fight in round 1 and only A in round
        // 2, and nobody dies, hero_id is "A;B;" and hero_death is "none;none;". The calls below
        // for a single round start afresh, so round 2 then lists A again. Without rounds, there
        // are no fields.
        var heroes = GetDataForLogs(_roundsData.Values);
        Events.SendBattleComplete(BattleId, result.Status, $"{result.BattleType}");
        switch (result.BattleType)
        {
            case BattleType.PVE or BattleType.GRIND or BattleType.GRIND_AUTO or BattleType.EVENT:
                SendMissionEnd(result, isWin, heroes);
                break;
            case BattleType.DAILY:
                string daily = dailyMissionsController.CurrentDaily?.Id;
                Events.SendDailyQuestComplete(invite?.MissionName, daily, isWin, heroes);
                foreach (var (round, data) in _roundsData)
                    Events.SendDailyQuestRoundCompleteDev2Dev(
                        invite?.MissionName,
                        daily,
                        isWin,
                        round,
                        GetDataForLogs(data)
                    );
                break;
            case BattleType.SMALL_QUEST:
                string mission = smallQuest?.Mission?.MissionId;
                Events.SendSmallQuestComplete(mission, smallQuest?.Id, isWin, heroes);
                foreach (var (round, data) in _roundsData)
                    Events.SendSmallQuestRoundCompleteDev2Dev(
                        mission,
                        smallQuest?.Id,
                        isWin,
                        round,
                        GetDataForLogs(data)
                    );
                break;
            case BattleType.TUTORIAL:
                Events.SendCampTutorComplete(result.MissionId, isWin);
                foreach (int round in _roundsData.Keys)
                    Events.SendCampTutorRoundComplete(result.MissionId, isWin, round);
                SendFirebase(result.MissionId, isWin);
                if (isWin)
                    SendTutorialStep(result.MissionId); // After a defeat, the player repeats the battle.
                break;
            case BattleType.RATING_PVP:
                var standing = ladderStorage.LadderPlayerData;
                Events.SendPVPComplete(
                    standing.Rating.Value,
                    ladderStorage.LadderSeasonData.Id,
                    standing.LeagueData?.Id ?? "", // A player has no league until his first battles have been counted.
                    isWin,
                    heroes,
                    matchmaking.LastSearchTime,
                    matchmaking.EnemyId.Value
                );
                AppsflyerAccumulativeEventController.Event("pvp");
                break;
            case BattleType.TOWER:
                // A mission that is not found is reported as level 0.
                Events.SendTowerComplete(towerStorage.FindMission(result.MissionId)?.Level ?? 0, isWin, heroes);
                AppsflyerAccumulativeEventController.Event("tower");
                break;
            case BattleType.LABYRINTH:
                SendLabyrinthEnd(isWin, heroes);
                break;
            // The boss's name and wounds come from the battle model. Without one, this case does
            // not match, and SendBattleComplete remains the only event.
            case BattleType.CLAN_BOSS when battleModel != null:
                Events.SendClanBossComplete(
                    diff: 0,
                    battleModel.BossData.Name,
                    battleModel.BossData.WoundsCount.Value,
                    heroes
                );
                break;
        }
    }

    void SendMissionEnd(BattleResultModel result, bool isWin, OrderedDictionary<string, string> heroesOfAllRounds)
    {
        var (mission, campaign, campaignNumber) = GetMissionAndCampaign(result.MissionId);
        // An unknown id gives a null mission and campaign. SendBattleComplete has been sent by
        // then, and nothing more follows.
        if (mission == null)
            return;

        // FirstCampaign can be null although the mission was found, namely in a later region. Then
        // neither branch runs, but the checks at the end still do.
        if (FirstCampaign != null && mission.MissionType is MissionTypes.PVE or MissionTypes.PVE_BOSS)
        {
            Events.SendCompanyComplete(mission.ID, campaign.Id, isWin, heroesOfAllRounds);
            foreach (var (round, data) in _roundsData)
                Events.SendCompanyRoundCompleteDev2Dev(mission.ID, campaign.Id, isWin, round, GetDataForLogs(data));
            SendFirebase(mission.ID, isWin);
        }
        else if (FirstCampaign != null && mission.MissionType == MissionTypes.GRIND)
        {
            Events.SendGrindComplete(mission.ID, campaign.Id, isWin, heroesOfAllRounds, result.IsAutoBattle);
            AppsflyerAccumulativeEventController.Event("grind");
            foreach (int round in _roundsData.Keys)
                Events.SendGrindRoundComplete(
                    mission.ID,
                    campaign.Id,
                    isWin,
                    round,
                    heroesOfAllRounds,
                    result.IsAutoBattle
                );
        }

        // This check applies whatever the mission's type. Campaigns are numbered across regions,
        // so 1 is the first campaign of the first region that has any.
        if (isWin && mission.IsLastMission && campaignNumber == 1)
            SendOneTimeAppsflyerEvent(mission.ID, eventName: "soft_tutorial_completion");
        // Depends on the type of the battle, not of the mission, so an event battle can send this
        // in addition to a campaign or grind event.
        if (result.BattleType == BattleType.EVENT)
            Events.SendEventComplete(mission.ID, mission.Power, isWin, heroesOfAllRounds);
    }

    void SendLabyrinthEnd(bool isWin, OrderedDictionary<string, string> heroesOfAllRounds)
    {
        if (_currentBattleCell is not { } cell)
        {
            VantorLog.LogError(LogCategory.BATTLE, "Battle cell not found");
            return;
        }

        var column = cell.GetCellPosition().X;
        var kind = $"{cell.BattleDifficult}";
        var squad = labyrinthController.LabyrinthEntity.PlayerUnits;
        // Dead heroes add nothing: with gear scores of 100, 200 and 300, of which the second is
        // dead, the power is 400. It is 0 if nobody is alive.
        int power = squad.Where(unit => !unit.IsDead).Sum(unit => unit.GearScore);

        Events.SendLabyrinthComplete(cell.IsSelected, column, kind, power, isWin, heroesOfAllRounds);
        foreach (int round in _roundsData.Keys)
            Events.SendLabyrinthRoundComplete(cell.IsSelected, column, kind, power, isWin, round, heroesOfAllRounds);
    }

    /// <summary>Finds a mission, its campaign and the number of this campaign, counted from 1 in all regions.</summary>
    (BaseMission Mission, Campaign Campaign, int CampaignNumber) GetMissionAndCampaign(string missionId)
    {
        // The index starts at 0 and runs on across regions: after a region with 3 campaigns, the
        // first campaign of the next has number 4. If an id occurs twice, the first match wins.
        foreach (var (index, campaign) in Campaigns.Index())
            if (campaign.Missions.Find(mission => mission.ID == missionId) is { } found)
                return (found, campaign, index + 1);
        // Gives null, null and 0. Callers must check the mission before they use the campaign.
        return default;
    }

    /// <summary>Reports a victory in the first campaign.</summary>
    void SendFirebase(string missionId, bool isWin)
    {
        // Comparing with true turns the null of a missing first campaign into false.
        if (isWin && FirstCampaign?.Missions.Exists(mission => mission.ID == missionId) == true)
            Events.SendCompanyCompleteFirebase(missionId);
    }

    /// <summary>Sends the steps of the tutorial that are battles. TutorialController sends the others.</summary>
    static void SendTutorialStep(string missionId)
    {
        switch (missionId)
        {
            case "tutor_battle_1_1":
                Events.SendTutorialState(1);
                break;
            case "tutor_battle_2_1":
                Events.SendTutorialState(3);
                break;
            case "tutor_battle_3_1":
                Events.SendTutorialState(5);
                Events.SendTutorialState(-2); // the end of the tutorial
                Events.SendTutorialComplete();
                break;
        }
    }

    /// <summary>Sends at most one event for each mission, even if the player uses several devices.</summary>
    void SendOneTimeAppsflyerEvent(string missionName, string eventName)
    {
        string key = string.Format(ACCOUNT_INFO_APPSFLYER, missionName);
        // Any stored text counts as sent. The key contains the mission but not the event, so
        // different events for one mission share one mark.
        if (!string.IsNullOrEmpty(accountInfoStorage.GetValue(key, "")))
            return;
        Events.SendAppsflyerMissionEvent(eventName);
        // Written only after the event has been handed over: if sending throws, no mark is stored
        // and the next call tries again.
        accountInfoStorage.SetValue(key, "1", ignoreIfEquals: false);
    }
}
