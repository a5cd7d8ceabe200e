namespace Korvo.Tests.Campaigns;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using Korvo.GrindBattles;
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
            new MissionDTO { MinRatingForAutoBattle = 100, BlueRatingForAutoBattle = 200 }.GetAutoBattleOdds(power)
        );

    [Theory]
    [InlineData(null, false, "camp_1_6")]
    [InlineData("camp_1_2", false, "camp_1_6")]
    [InlineData("grind_wood_2", false, "grind_wood_2")]
    [InlineData("grind_wood_2", true, null)] // The player looks at the map, so an automatic battle does not move it.
    [InlineData("grind_wood_2", true, "grind_wood_2", false)]
    public void The_map_opens_on_the_furthest_mission_or_the_last_expedition(
        string launched,
        bool isAuto,
        string selected,
        bool isMapShown = true
    )
    {
        Map.IsMapShown = isMapShown;
        Map.SetLastLaunchedPveMission(launched, isAuto);
        Map.SelectMissionByDefault(regionId: ""); // In the last region.
        Assert.Equal(selected, Map.MissionToSelect?.ID);
    }

    [Fact]
    public void A_cycle_of_closed_missions_does_not_hang_the_search()
    {
        Config.GetMission("camp_2_8").NextMissions = ["camp_2_1"];
        Map.CreateRegions();
        Assert.Equal(MissionState.Close, Map.MainRegion.Campaigns[1].GetLastMission().State);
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

    [Fact]
    public void Only_side_missions_get_a_straight_line_from_the_path()
    {
        var missionOnPath = Map.FindMissionByName("camp_1_3");
        var openSideMission = Map.FindMissionByName("side_1_1");
        Assert.Equal(
            new MissionLink(missionOnPath.Position, openSideMission.Position, NextMissionCloseStatus: false),
            Assert.Single(Map.MainRegion.Campaigns[0].MissionsLinks)
        );
    }

    /// <summary>The marker is that of the first level.</summary>
    [Fact]
    public void All_levels_of_an_expedition_share_one_marker_on_the_map() =>
        Assert.Equal(
            ["grind_wood_1", "grind_hide_1", "grind_wool_1"],
            Map.MainRegion.Campaigns[0].MissionsWithoutGrinds.OfType<GrindMission>().Select(mission => mission.ID)
        );

    [Theory]
    [InlineData("camp_1_7", MissionState.Close, 30, "60 s")] // Less than a minute is never shown.
    [InlineData("camp_1_7", MissionState.Close, 86_000, "85999 s|86000 s")] // A second may pass.
    [InlineData("camp_1_7", MissionState.Close, 90_000, "date")] // More than a day.
    [InlineData("camp_1_7", MissionState.Complete, 300, "nothing")]
    [InlineData("side_1_1", MissionState.Complete, 300, "299 s|300 s")] // A side mission opens again.
    [InlineData("side_1_1", MissionState.Close, 300, "nothing")]
    [InlineData("side_1_1", MissionState.Complete, -5, "nothing")]
    public void A_locked_mission_shows_when_it_opens(string id, MissionState state, int seconds, string shown)
    {
        Map.Update([
            new()
            {
                Tid = id,
                Status = state,
                OpenTime = TimeTools.GetPlainUnixTime() + seconds,
            },
        ]);
        var mission = Map.FindMissionByName(id);
        string unlockText = mission.IsNeedShowSecondsToUnlock ? $"{mission.SecondsToUnlock} s" : "nothing";
        Assert.Matches($"^({shown})$", mission.IsNeedShowUnlockDate ? "date" : unlockText);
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

    /// <summary>
    /// With six victories, the second level is open, and the first one has been improved: "v2". The reward track is
    /// locked while an easier level is selected.
    /// </summary>
    [Theory]
    [InlineData("grind_wood_1_v2", "grind_wood_1_v2", true)]
    [InlineData("grind_wood_1", "grind_wood_2", false)] // This variant no longer exists.
    public void An_expedition_opens_on_the_last_fought_level_or_else_the_hardest(
        string lastLevel,
        string openedLevel,
        bool isProgressLocked
    )
    {
        SetWins(6, lastLevel);
        var anyLevel = Map.FindMissionByName("grind_wood_4");
        Grinds.SetCurrentGrind(anyLevel, forceSetMission: false);
        Assert.Equal(openedLevel, Grinds.CurrentMission.ID);
        Assert.Equal(isProgressLocked, Grinds.ProgressLocked);
    }

    /// <summary>Each battle costs 3 food, and yields 8 experience and at least 3 wood.</summary>
    [Theory]
    [InlineData(3, "wood:10", "grind_wood_2:4", 4 * 3)]
    [InlineData(3, "wood:10 exp:48", "grind_wood_2:6", 6 * 3)]
    [InlineData(3, "exp:48 wood:10", "grind_wood_2:6", 6 * 3)]
    [InlineData(0, "wood:10", "", 0)] // A battle may yield no wood at all.
    [InlineData(3, "crystal:1", "", 0)] // The expedition for crystals is not open yet.
    public void The_expedition_planner_lists_missions_once_and_skips_unreliable_ones(
        int minWood,
        string needs,
        string battles,
        int food
    )
    {
        var mission = Config.GetMission("grind_wood_2");
        mission.BlueRatingForAutoBattle = 1; // The heroes are sure to win.
        mission.PossibleItems.Find(x => x.Item.Id == "wood").MinCount = minWood;
        Config.GrindBuyResourcesMap["exp"] = new() { TemplateId = "grind_wood" }; // The same battles yield both.
        var targets = needs
            .Split(' ')
            .Select(word => word.Split(':'))
            .Select(x => new ShortItemDto { Id = x[0], Value = int.Parse(x[1]) })
            .ToList();

        var battlesByMission = new Dictionary<string, int>();
        var resources = Grinds.GetGrindResources(
            targets,
            out long totalFood,
            battlesByMission,
            isNeedConsiderGold: false
        );
        Assert.Equal(battles, string.Join(' ', battlesByMission.Select(x => $"{x.Key}:{x.Value}")));
        Assert.Equal(food, totalFood);
        Assert.All(resources, resource => Assert.Equal(battles != "", resource.IsCanBeGrinded));
    }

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
}
