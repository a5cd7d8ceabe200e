namespace Korvo.Tests.Server;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// A player who keeps crafting can win the story, but one who stops cannot. <c>bench/run balance</c> prints the present
/// values.
/// </summary>
public sealed class BalanceTests
{
    const int Battles = 30;
    const float Usually = 0.75f;

    readonly BattleSimulator _balance = new(BuiltContent.Game);

    [Trait("Takes", "long")]
    [Fact]
    public void A_new_player_beats_the_last_boss_and_then_completes_the_town_hall_in_the_expected_time()
    {
        using var player = new Playthrough(BuiltContent.Game, seed: 1);
        var legs = player.PlayStory().ToList();
        Assert.Equal("camp_3_8", legs[^1].Mission);
        Assert.All(legs.Take(5), leg => Assert.InRange(leg.Time.TotalMinutes, 0, 5));
        Assert.All(
            legs.Index(),
            step =>
            {
                bool isInFirstHalf = step.Index < legs.Count / 2;
                int maxHours = isInFirstHalf ? 2 : 6;
                Assert.True(
                    step.Item is { OtherBattles: <= 100, Defeats: <= 10 } && step.Item.Time.TotalHours <= maxHours,
                    $"{step.Item}"
                );
            }
        );
        Assert.InRange(legs.Sum(leg => leg.Time.TotalHours), 14, 28);

        var town = player.PlayUntilMaxTownHall();
        Assert.True(town.Time.TotalHours is > 10 and < 48, $"{town}");
    }

    /// <summary>The players avoid battles where possible, and buy no phoenix blood.</summary>
    [Fact]
    public void Players_who_unlock_a_labyrinth_usually_explore_it_but_lose_heroes()
    {
        int[] seeds = [2, 3, 4]; // Three players, because a single one may be unlucky.
        const int tripsOfEach = 10;
        var labyrinthByMission = BuiltContent.Game.Tables.Labyrinth.Labyrinths.ToDictionary(
            labyrinth => labyrinth.After, // the mission that unlocks it
            labyrinth => labyrinth.Id
        );

        var tripsByLabyrinth = seeds.SelectMany(Explore).ToLookup(one => one.Labyrinth, one => one.Trip);

        Assert.Equal(labyrinthByMission.Count, tripsByLabyrinth.Count);
        Assert.All(
            tripsByLabyrinth,
            trips =>
            {
                string description = $"{trips.Key}: {string.Join(", ", trips)}";
                Assert.True(trips.Average(trip => trip.IsExplored ? 1f : 0) >= Usually, description);
                Assert.True(trips.Average(trip => trip.FallenHeroes) >= 0.5f, description);
            }
        );

        IEnumerable<(string Labyrinth, LabyrinthExplorer.Result Trip)> Explore(int seed)
        {
            using var player = new Playthrough(BuiltContent.Game, seed);
            foreach (var leg in player.PlayStory().Where(leg => labyrinthByMission.ContainsKey(leg.Mission)))
                for (int i = 0; i < tripsOfEach; i++)
                {
                    string labyrinth = labyrinthByMission[leg.Mission];
                    yield return (labyrinth, player.SimulateLabyrinth(labyrinth));
                }
        }
    }

    [Fact]
    public void Missions_are_usually_won_with_current_gear()
    {
        Assert.NotEmpty(_balance.Story);
        Assert.Empty(
            from mission in _balance.Story
            let won = GetWinRate(mission, withHeroesOf: mission)
            where won < Usually
            select $"{mission.Id}: {won:P0}"
        );
    }

    [Fact]
    public void Missions_are_usually_lost_with_outdated_gear()
    {
        // At the start of the story, no gear is outdated yet.
        var missions = _balance.Story.Skip(Expectation.MissionsUntilOutdated);
        Assert.NotEmpty(missions);
        Assert.Empty(
            from mission in missions
            let won = _balance.GetWinRate(mission, _balance.CreateParty(mission, hasOldGear: true), Battles)
            where won >= 0.5f
            select $"{mission.Id}: {won:P0}"
        );
    }

    [Fact]
    public void Tower_floors_are_usually_won_at_the_expected_mission_but_not_earlier() =>
        Assert.Empty(
            from floor in BuiltContent.Game.Config.TowerMissions
            let won = _balance.GetWinRate(floor, _balance.CreateParty(floor), Battles)
            let wonBefore = _balance.GetWinRate(
                floor,
                _balance.CreateParty(floor, missionsBehind: Expectation.MissionsUntilOutdated),
                Battles
            )
            where won < Usually || wonBefore >= 0.5f
            select $"{floor.Id}: {won:P0}, earlier {wonBefore:P0}"
        );

    [Fact]
    public void Clan_bosses_are_equally_hard_and_stronger_heroes_burst_more_skins()
    {
        // The heroes of every fifth mission. Each party is stronger than the one before.
        var parties = _balance
            .Story.Where((_, index) => index % 5 == 4)
            .Select(mission => _balance.CreateParty(mission))
            .ToList();
        var skinsByBoss = BuiltContent.Game.Tables.ClanBoss.Bosses.ConvertAll(boss =>
            parties.ConvertAll(party => GetAverageBurstSkins(boss, party))
        );

        Assert.All(skinsByBoss, byParty => Assert.Equal(byParty.Order(), byParty));

        // Each party does about as well against any boss as against the first one.
        var skinsOfFirstBoss = skinsByBoss[0];
        Assert.All(
            skinsByBoss,
            byParty =>
                Assert.All(byParty.Zip(skinsOfFirstBoss), pair => Assert.InRange(pair.First / pair.Second, 0.75, 1.33))
        );

        // Even the weakest party bursts a skin, but not many.
        Assert.InRange(skinsOfFirstBoss[0], 1, 5);
    }

    double GetAverageBurstSkins(ClanBossTemplate boss, Party party) =>
        Enumerable
            .Range(0, Battles)
            .Select(seed => BuiltContent.Game.CreateBattlePlan(boss, party, "hunt", seed))
            .Average(plan => _balance.Simulate(plan).BossWounds);

    [Fact]
    public void The_displayed_power_of_ordinary_tower_floors_never_decreases()
    {
        // Bosses are left out, because each looks stronger than the floor after it.
        var power = BuiltContent
            .Game.Config.TowerMissions.FindAll(floor => !floor.isBoss)
            .ConvertAll(floor => floor.Power);
        Assert.Equal(power.Order(), power);
    }

    /// <summary>
    /// The player sees the power of a mission and of his heroes, and should win if his heroes have more. He may come
    /// too early or too late, so his heroes are equipped for this mission or for one of those around it.
    /// </summary>
    [Theory]
    [InlineData(4, 13, 0.9f)] // from the first boss to the middle of the story
    [InlineData(13, 27, 0.86f)] // Later battles are a little harder to predict.
    public void Comparing_power_predicts_about_nine_of_ten_battles(int first, int end, float minAccuracy)
    {
        var accuracies =
            from step in _balance.Story.Index().Take(first..end)
            from equippedFor in GetMissionsAround(step.Index)
            from hasOldGear in new[] { false, true }
            select GetPredictionAccuracy(step.Item, _balance.CreateParty(equippedFor, hasOldGear));
        Assert.InRange(accuracies.Average(), minAccuracy, 1);
    }

    /// <summary>The power must be right for unusual heroes, too. Here, each one has the weapon of another.</summary>
    [Theory]
    [InlineData(2, 0.87f)]
    [InlineData(5, 0.9f)] // Heroes who come much too early lose clearly, which is easy to predict.
    public void Comparing_power_predicts_about_nine_of_ten_battles_of_heroes_with_swapped_weapons(
        int missionsBefore,
        float minAccuracy
    )
    {
        const int startOfSecondRegion = 11;
        var accuracies =
            from step in _balance.Story.Index().Skip(startOfSecondRegion)
            // The heroes are equipped for this mission, for one of the last before it, or for one of the next five.
            from equippedFor in _balance.Story.Skip(step.Index - missionsBefore).Take(missionsBefore + 1 + 5)
            select GetPredictionAccuracy(step.Item, _balance.CreatePartyWithSwappedWeapons(equippedFor));
        Assert.InRange(accuracies.Average(), minAccuracy, 1);
    }

    /// <summary>
    /// The share of battles that end as their power suggests: with a victory if the party has at least the power of the
    /// mission, and otherwise with a defeat.
    /// </summary>
    float GetPredictionAccuracy(MissionDTO mission, Party party)
    {
        bool isVictoryExpected = BattleSimulator.GetPartyPower(party, mission) >= mission.Power;
        float won = _balance.GetWinRate(mission, party, battles: 6);
        return isVictoryExpected ? won : 1 - won;
    }

    /// <summary>
    /// For automatic battles, the game chooses the heroes with the most power. A new healer must not replace a better
    /// hero there.
    /// </summary>
    [Fact]
    public void A_healer_with_only_a_staff_has_less_power_than_front_line_heroes()
    {
        var game = BuiltContent.Game;
        const string healerId = "hero_6";
        // The level and gear that the heroes usually have at each mission. At the first ones, there is no healer yet.
        var expectations = game.Tables.Battle.Expectations;
        var firstMissionsWithHealer = _balance
            .Story.SkipWhile(mission => !expectations[mission.Id].Gear.ContainsKey(healerId))
            .Take(6);
        Assert.NotEmpty(firstMissionsWithHealer);
        Assert.All(
            firstMissionsWithHealer,
            mission =>
            {
                var expected = expectations[mission.Id];
                var staff = expected
                    .Gear[healerId]
                    .FindAll(piece => game.Config.ArtifactsMap[piece].Slot == ArtifactSlot.MAIN_HAND);
                int healer = _balance.CreateHero(healerId, expected.Level, staff).Power;
                var inFront = _balance.CreateParty(mission).Heroes.Where(hero => !hero.IsShooter);
                Assert.All(inFront, hero => Assert.InRange(healer, 0, hero.Power));
            }
        );
    }

    [Fact]
    public void Players_usually_lose_battles_of_which_they_are_warned_and_win_the_others()
    {
        var trials =
            // The first missions are left out, because no gear is outdated there yet.
            from step in _balance.Story.Index().Skip(Expectation.MissionsUntilOutdated)
            // The player's heroes are equipped for this mission, or for one a little earlier or later.
            from equippedFor in GetMissionsAround(step.Index)
            from hasOldGear in new[] { false, true }
            let requiredGearLevels = step.Item.MinTutorialPower
            let isWarned = _balance.SumGearLevels(equippedFor, hasOldGear) < requiredGearLevels
            let won = _balance.GetWinRate(step.Item, _balance.CreateParty(equippedFor, hasOldGear), battles: 5)
            select (isWarned, won);
        var winRates = trials.ToLookup(trial => trial.isWarned, trial => trial.won);

        Assert.InRange(winRates[true].Average(), 0, 0.2f);
        Assert.InRange(winRates[false].Average(), 0.8f, 1);
    }

    [Fact]
    public void Equal_squads_win_equally_often_on_either_side()
    {
        const int duels = 100;
        var game = BuiltContent.Game;
        Assert.All(
            _balance.Story.Select(mission => _balance.CreateParty(mission)),
            squad =>
            {
                var plan = game.CreateBattlePlan(BattleType.DUEL, squad, squad with { Player = 2 }, "mirror", seed: 0);
                int won = Enumerable
                    .Range(0, duels)
                    .Count(seed => _balance.Simulate(plan with { Seed = seed }).Winner == BattleTeamEnum.TEAM_ONE);
                Assert.InRange(won, 0.35 * duels, 0.65 * duels);
            }
        );
    }

    [Fact]
    public void Side_missions_and_expeditions_are_usually_won_when_they_open()
    {
        // They include the first level of each expedition.
        Assert.NotEmpty(_balance.SideMissions);
        Assert.All(
            _balance.SideMissions,
            branch => Assert.InRange(GetWinRate(branch.Mission, branch.UnlockedBy), Usually, 1)
        );
    }

    [Fact]
    public void Event_regions_start_easy_and_end_with_a_late_game_battle()
    {
        var early = _balance.Story[5];
        var middle = _balance.Story[_balance.Story.Count / 2];
        var late = _balance.Story[^3];

        var regions = BuiltContent
            .Game.Tables.Shop.Events.Where(shopEvent => shopEvent.Region != null)
            .Select(shopEvent => BuiltContent.Game.Config.MapRegions.Find(region => region.Id == shopEvent.Region));
        Assert.NotEmpty(regions);
        Assert.All(
            regions,
            region =>
            {
                var battles = region.Campaign[0].MissionInfos;
                Assert.True(GetWinRate(battles[0], withHeroesOf: early) >= Usually);
                Assert.InRange(GetWinRate(battles[^1], withHeroesOf: middle), 0, 0.5f);
                Assert.True(GetWinRate(battles[^1], withHeroesOf: late) >= Usually);
            }
        );
    }

    /// <summary>
    /// The odds depend on power alone. They may be too careful, but only a little, and must never promise too much.
    /// </summary>
    [Fact]
    public void Expedition_odds_match_real_battles_and_eventually_become_certain() =>
        Assert.All(
            _balance.Expeditions,
            level =>
            {
                var odds = _balance.Story.ConvertAll(mission =>
                    level.GetAutoBattleProbability(BattleSimulator.GetPartyPower(_balance.CreateParty(mission), level))
                );
                int firstSure = odds.FindIndex(shown => shown.IsSureWin());
                int lastHopeless = odds.LastIndexOf(AutoBattleProbability.Fail);
                Assert.True(firstSure >= 0, $"{level.Id} never becomes a sure victory.");
                Assert.True(
                    GetWinRate(level, _balance.Story[firstSure]) >= Usually,
                    $"{level.Id} is shown as a sure victory, but is not."
                );
                Assert.True(
                    lastHopeless < 2 || GetWinRate(level, _balance.Story[lastHopeless - 2]) < Usually,
                    $"{level.Id} is shown as hopeless, but is not."
                );
            }
        );

    /// <summary>The mission with this index, the four before it and the two after it.</summary>
    IEnumerable<MissionDTO> GetMissionsAround(int index) => _balance.Story.Take(index + 3).TakeLast(7);

    float GetWinRate(MissionDTO mission, MissionDTO withHeroesOf) =>
        _balance.GetWinRate(mission, _balance.CreateParty(withHeroesOf), Battles);
}
