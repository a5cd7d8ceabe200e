namespace Korvo.Tests.Campaigns;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>The client's models of the map and the expeditions, some days into the game.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CampaignModelTests : IDisposable
{
    readonly ClientServerPair _pair = SavedGame.Get("middle").Load(new ClientServerPair()).SignIn().Step(5);

    CampaignStorage Map => _pair.GetService<CampaignStorage>();
    GrindBattlesStorage Grinds => _pair.GetService<GrindBattlesStorage>();
    DynamicConfig Config => _pair.GetService<DynamicConfig>();

    public void Dispose() => _pair.Dispose();

    void SetWins(int wins, string last = null) =>
        Map.SetGrindStatistic(
            new()
            {
                BattleStatistic =
                [
                    new()
                    {
                        TemplateId = "grind_wood",
                        WinCount = wins,
                        LastMissionId = last,
                    },
                ],
            }
        );

    [Theory]
    [InlineData(90, AutoBattleProbability.Fail)]
    [InlineData(95, AutoBattleProbability.MostlyFailed)]
    [InlineData(100, AutoBattleProbability.SoSo)]
    [InlineData(110, AutoBattleProbability.MostlySuccess)]
    [InlineData(120, AutoBattleProbability.Success)]
    [InlineData(200, AutoBattleProbability.Pointless)]
    public void Auto_battle_odds_rise_with_the_power_of_the_squad(int power, AutoBattleProbability odds) =>
        Assert.Equal(
            odds,
            new MissionDTO { MinRatingForAutoBattle = 100, BlueRatingForAutoBattle = 200 }.GetAutoBattleProbability(
                power
            )
        );

    [Theory]
    [InlineData(null, "camp_1_6")]
    [InlineData("camp_1_2", "camp_1_6")]
    [InlineData("grind_wood_2", "grind_wood_2")]
    public void The_map_opens_on_the_last_expedition_or_else_on_the_furthest_mission(string lastBattle, string selected)
    {
        Map.SetLastLaunchedPveMission(lastBattle, isAutoBattle: false);
        Map.SelectMissionByDefault(regionId: ""); // In the last region.
        Assert.Equal(selected, Map.MissionToSelect.ID);
    }

    [Fact]
    public void An_automatic_battle_freezes_the_selection_until_the_map_closes()
    {
        Map.SetLastLaunchedPveMission("grind_wood_2", isAutoBattle: true);
        Map.SelectMissionByDefault(regionId: "");
        Map.SetMissionToSelect("camp_1_2");
        Assert.Null(Map.MissionToSelect);

        Map.ResetAutoBattleStatus(); // The map does this when it closes.
        Map.SelectMissionByDefault(regionId: "");
        Assert.Equal("grind_wood_2", Map.MissionToSelect.ID);
    }

    [Fact]
    public void A_cycle_of_closed_missions_does_not_hang_the_search_for_an_open_one()
    {
        // In the second campaign, all missions are closed. Now, the last one leads back to the first.
        Config.GetMission("camp_2_8").NextMissions = ["camp_2_1"];
        Map.CreateRegions();
        var secondCampaign = Map.MainRegion.Campaigns[1];

        // This searches backwards for an open mission. As there is none, it returns a closed one.
        var found = secondCampaign.GetLastMission();
        Assert.Equal(MissionState.Close, found.State);
    }

    [Fact]
    public void New_tables_keep_the_selected_campaign_and_hide_announced_ones()
    {
        const int thirdCampaign = 2;
        Map.SetCurrentCampaign(thirdCampaign);

        // The second campaign is now only announced. Developers would still see its missions.
        Config.MapRegions[0].Campaign[1].ComingSoon = true;
        _pair.GetService<SpecialReactiveProperty<EnvironmentType>>().Value = EnvironmentType.prod;
        Map.CreateRegions();

        Assert.Equal("campaign_1_3", Map.CurrentRegion.CurrentCampaign.Id);
        Assert.Null(Map.FindMissionByName("camp_2_1"));
    }

    /// <summary>The other missions lie on the path itself, which is a curve.</summary>
    [Fact]
    public void Only_side_missions_get_a_straight_line_from_the_path()
    {
        var missionOnPath = Map.FindMissionByName("camp_1_3");
        var openSideMission = Map.FindMissionByName("side_1_1");

        var straightLine = Assert.Single(Map.MainRegion.Campaigns[0].MissionsLinks);
        Assert.Equal(
            new(missionOnPath.Position, openSideMission.Position, NextMissionCloseStatus: false),
            straightLine
        );
    }

    /// <summary>The marker is that of the first level.</summary>
    [Fact]
    public void All_levels_of_an_expedition_share_one_marker_on_the_map() =>
        Assert.Equal(
            ["grind_wood_1", "grind_hide_1", "grind_wool_1"],
            Map.MainRegion.Campaigns[0].MissionsWithoutGrinds.OfType<GrindMission>().Select(mission => mission.ID)
        );

    BaseMission UpdateMission(string id, MissionState state, int secondsUntilOpen)
    {
        Map.Update([
            new()
            {
                Tid = id,
                Status = state,
                OpenTime = TimeTools.GetPlainUnixTime() + secondsUntilOpen,
            },
        ]);
        return Map.FindMissionByName(id);
    }

    [Theory]
    [InlineData(30, 60, 60)] // Less than a minute is never shown.
    [InlineData(86_000, 85_999, 86_000)] // A second may pass.
    public void A_closed_mission_shows_the_seconds_until_it_opens(int secondsUntilOpen, int minimum, int maximum)
    {
        var mission = UpdateMission("camp_1_7", MissionState.Close, secondsUntilOpen);
        Assert.True(mission.IsNeedShowSecondsToUnlock);
        Assert.False(mission.IsNeedShowUnlockDate);
        Assert.InRange(mission.SecondsToUnlock, minimum, maximum);
    }

    [Fact]
    public void A_mission_that_stays_closed_for_more_than_a_day_shows_a_date()
    {
        const int secondsPerDay = 24 * 60 * 60;
        var mission = UpdateMission("camp_1_7", MissionState.Close, secondsPerDay + 3600);
        Assert.True(mission.IsNeedShowUnlockDate);
        Assert.False(mission.IsNeedShowSecondsToUnlock);
    }

    [Fact]
    public void A_side_mission_that_was_won_shows_the_seconds_until_it_can_be_repeated()
    {
        var mission = UpdateMission("side_1_1", MissionState.Complete, secondsUntilOpen: 300);
        Assert.True(mission.IsNeedShowSecondsToUnlock);
        Assert.False(mission.IsNeedShowUnlockDate);
        Assert.InRange(mission.SecondsToUnlock, 299, 300); // A second may pass.
    }

    [Fact]
    public void A_side_mission_that_can_already_be_repeated_shows_no_time()
    {
        var mission = UpdateMission("side_1_1", MissionState.Complete, secondsUntilOpen: -5);
        Assert.False(mission.IsNeedShowSecondsToUnlock);
        Assert.False(mission.IsNeedShowUnlockDate);
    }

    [Theory]
    [InlineData("side_1_1", MissionState.Close)] // A side mission that has not been won.
    [InlineData("camp_1_7", MissionState.Complete)] // An ordinary mission.
    public void Only_side_missions_that_were_won_show_the_time_until_a_repetition(string id, MissionState state)
    {
        var mission = UpdateMission(id, state, secondsUntilOpen: 300);
        Assert.False(mission.IsNeedShowSecondsToUnlock);
        Assert.False(mission.IsNeedShowUnlockDate);
    }

    /// <summary>The steps of the reward track are at 2, 4, 7, 10, 15, 20, 30 and 45 victories.</summary>
    [Theory]
    [InlineData(0, 0, 2)]
    [InlineData(12, 10, 15)]
    [InlineData(99, 45, 45)]
    public void Expedition_progress_depends_on_the_number_of_wins(int wins, int lastStep, int nextStep)
    {
        SetWins(wins);
        Grinds.SetCurrentGrind(Map.FindMissionByName("grind_wood_1"), forceSetMission: true);
        Assert.Equal(Math.Min(wins, 45), Grinds.WinsCount);
        Assert.Equal((lastStep, nextStep), Grinds.GetCurrentWinRange());

        bool isComplete = lastStep == nextStep;
        float progress = isComplete ? 1 : (float)(wins - lastStep) / (nextStep - lastStep);
        Assert.Equal(progress, Grinds.NormalizedCurrentProgress);
        Assert.Equal(isComplete, Grinds.IsAllProgressCompleted);
    }

    void OpenExpeditionForWood()
    {
        var anyLevel = Map.FindMissionByName("grind_wood_4");
        Grinds.SetCurrentGrind(anyLevel, forceSetMission: false);
    }

    [Fact]
    public void An_expedition_opens_on_the_level_that_was_fought_last()
    {
        SetWins(6, last: "grind_wood_1_v2");
        OpenExpeditionForWood();
        Assert.Equal("grind_wood_1_v2", Grinds.CurrentMission.ID);

        // The second level is open, too. The reward track is locked while an easier one is selected.
        Assert.True(Grinds.ProgressLocked);

        // A defeat counts, too.
        var defeat = BattleLifecycle.CreateResult("1", BattleType.GRIND, "grind_wood_2", isWon: false);
        _pair.RunTurn(turn => turn.Publish(new BattleEnded(defeat, IsWon: false, [])));
        _pair.Step(5);
        OpenExpeditionForWood();
        Assert.Equal("grind_wood_2", Grinds.CurrentMission.ID);
    }

    [Fact]
    public void If_the_last_fought_level_was_replaced_an_expedition_opens_on_the_hardest()
    {
        // Six victories have opened the second level, and replaced the first one by "grind_wood_1_v2".
        SetWins(6, last: "grind_wood_1");
        OpenExpeditionForWood();
        Assert.Equal("grind_wood_2", Grinds.CurrentMission.ID);
        Assert.False(Grinds.ProgressLocked);
    }

    [Fact]
    public void The_mission_of_the_last_battle_is_selected_even_if_its_victory_has_replaced_it()
    {
        // The seventh victory replaces "grind_wood_2", and the client gets the new levels before the result.
        _pair.RunTurn(turn =>
            turn.RecordExpeditionWin(turn.FindExpeditionStep(turn.Config.GetMission("grind_wood_2")))
        );
        _pair.Step(5);

        Grinds.TrySetCurrentAfterBattleGrind("grind_wood_2");

        Assert.Equal("grind_wood_2", Grinds.CurrentMission.ID);
    }

    [Fact]
    public void Missions_belong_together_if_both_ids_contain_any_common_expedition()
    {
        Config.GrindBattleProgressions["snow"] = [];
        Assert.True(Grinds.InOneGrind("grind_wood_snow_1", "snow_2"));
        Assert.False(Grinds.InOneGrind("grind_wood_1", "snow_2"));
    }

    /// <summary>
    /// Plans the expeditions that yield these amounts, such as "wood:10 exp:48". Each battle in the one for wood costs 3
    /// food, and yields 8 experience and at least 3 wood.
    /// </summary>
    (string Battles, long Food, bool IsPossible) PlanExpeditions(string needs, int minimumOfWood = 3)
    {
        var mission = Config.GetMission("grind_wood_2");
        mission.BlueRatingForAutoBattle = 1; // The heroes are sure to win.
        mission.PossibleItems.Find(x => x.Item.Id == "wood").MinCount = minimumOfWood;

        // The planner looks up in this map which expedition yields an item.
        Config.GrindBuyResourcesMap["exp"] = new() { TemplateId = "grind_wood" };

        var targets = needs
            .Split(' ')
            .Select(word => word.Split(':'))
            .Select(x => new ShortItemDto { Id = x[0], Value = int.Parse(x[1]) })
            .ToList();
        var battlesByMission = new Dictionary<string, int>();
        var resources = Grinds.GetGrindResources(targets, out long food, battlesByMission, isNeedConsiderGold: false);
        string battles = string.Join(' ', battlesByMission.Select(x => $"{x.Key}:{x.Value}"));
        bool isPossible = resources.Select(resource => resource.IsCanBeGrinded).Distinct().Single(); // For all or none.
        return (battles, food, isPossible);
    }

    [Theory]
    [InlineData("wood:10", 4)]
    [InlineData("wood:10 exp:48", 6)] // Six battles for the experience. They also yield enough wood.
    [InlineData("exp:48 wood:10", 6)]
    public void Expeditions_are_planned_only_once_for_items_that_they_yield_together(string needs, int battles) =>
        Assert.Equal(($"grind_wood_2:{battles}", 3 * battles, true), PlanExpeditions(needs));

    [Fact]
    public void Expeditions_that_may_yield_nothing_are_not_planned() =>
        Assert.Equal(("", 0, false), PlanExpeditions("wood:10", minimumOfWood: 0));

    [Fact]
    public void Expeditions_that_are_not_open_yet_are_not_planned() =>
        Assert.Equal(("", 0, false), PlanExpeditions("crystal:1"));

    [Fact]
    public void An_event_with_a_region_has_an_activity_card_while_it_lasts()
    {
        var events = _pair.GetService<InGameEventsStorage>();
        var activities = _pair.GetService<ActivityStorage>();
        events.UpdateEvents([
            new() { EventId = "fair", MapRegionId = "fairground" },
            new() { EventId = "sale" },
            // Banners of the web platform have no card.
            new()
            {
                EventId = "banner",
                VisualId = "platform",
                MapRegionId = "web",
            },
        ]);
        events.UpdateEvents(
            new LegacyBattlePassDTO { LegacyBattlePass = [new() { EventId = "pass", MapRegionId = "highlands" }] }
        );

        // Events come last. The third one is an event of the local server.
        Assert.Equal([10, 20, 30, 30, 30, 30, 40, 40, 40], activities.Activities.Select(card => card.SortOrder));
        Assert.Equal(
            ["fairground", "highlands"],
            activities
                .Activities.OfType<InGameEventActivity>()
                .Select(card => card.GetRegionName())
                .Intersect(["fairground", "highlands", "web"])
                .Order()
        );

        Assert.True(activities.IsRegionExist("fairground"));
        _pair
            .GetService<GameMessenger>()
            .RaiseEvent(new EventEndedSignal { Event = events.AllInGameEvents.Find(shown => shown.EventId == "fair") });
        Assert.False(activities.IsRegionExist("fairground"));
    }

    [Fact]
    public void The_card_of_an_event_shows_the_time_that_is_left()
    {
        Update(hoursLeft: 5);
        Assert.Equal(5, GetHoursLeft());
        Update(hoursLeft: 40); // The event has started again.
        Assert.Equal(40, GetHoursLeft());

        // The client learns that its clock is two hours ahead of the server's.
        TimerController.TimeOffsetInSeconds = 2 * 3600;
        _pair.GetService<GameMessenger>().RaiseEvent<ServerTimeUpdate>(null);
        Assert.Equal(42, GetHoursLeft());

        void Update(int hoursLeft) =>
            _pair
                .GetService<InGameEventsStorage>()
                .UpdateEvents([
                    new()
                    {
                        EventId = "fair",
                        MapRegionId = "fairground",
                        FinishDate = TimeTools.GetPlainUnixTime() + hoursLeft * 3600 + 60,
                    },
                ]);

        int GetHoursLeft() =>
            _pair
                .GetService<ActivityStorage>()
                .Activities.OfType<InGameEventActivity>()
                .Single(card => card.EventId == "fair")
                .Events.Single()
                .TimeLeft / 3600;
    }
}
