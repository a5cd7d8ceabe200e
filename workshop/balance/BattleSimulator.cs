namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>Simulates missions with the heroes and gear that the tables expect at this point of the story.</summary>
public sealed class BattleSimulator(GameContent content)
{
    readonly PlayerDTO _newPlayer = content.CreateNewPlayer().Player;

    /// <summary>The missions of the main story, in order, without side missions.</summary>
    public List<MissionDTO> Story { get; } =
    [.. content.Tables.Battle.Expectations.Keys.Select(content.Config.GetMission)];

    /// <summary>
    /// The side missions and the first level of each expedition, with the story mission that unlocks them.
    /// </summary>
    public IEnumerable<(MissionDTO Mission, MissionDTO UnlockedBy)> SideMissions =>
        Story.SelectMany(storyMission =>
            storyMission
                .NextMissions.Select(content.Config.GetMission)
                .Except(Story)
                .Select(branch => (branch, storyMission))
        );

    /// <summary>The first mission of each expedition level. The later ones only add rewards.</summary>
    public IEnumerable<MissionDTO> Expeditions =>
        content
            .Config.GrindBattleProgressions.Values.SelectMany(steps => steps.DistinctBy(step => step.Difficulty))
            .Select(step => content.Config.GetMission(step.MissionId));

    /// <summary>The party that is expected at a tower floor, or a weaker one from some missions earlier.</summary>
    public Party CreateParty(TowerMissionClientView floor, int missionsBehind = 0)
    {
        string equallyHardMission = content.Tables.Floors[floor.Id].Like;
        int index = Story.FindIndex(mission => mission.Id == equallyHardMission) - missionsBehind;
        var mission = Story[Math.Max(index, 0)];
        // A floor has no limit of its own, so the party has that of the mission.
        return CreateParty(mission) with { Limit = mission.DeckSizeUnit };
    }

    /// <summary>The party that is expected at a story mission, optionally with outdated gear.</summary>
    public Party CreateParty(MissionDTO mission, bool hasOldGear = false)
    {
        var expected = content.Tables.Battle.Expectations[mission.Id];
        var heroes = (hasOldGear ? expected.OldGear : expected.Gear)
            .Select(hero => CreateHero(hero.Key, expected.Level, hero.Value))
            .ToList();
        return CreateParty(heroes);
    }

    static Party CreateParty(List<Fighter> heroes) => new(Player: 1, heroes, Limit: heroes.Count);

    /// <summary>Sums the gear levels of the four best heroes. The game warns of a mission if this is too low.</summary>
    public int SumGearLevels(MissionDTO mission, bool hasOldGear = false)
    {
        var expected = content.Tables.Battle.Expectations[mission.Id];
        return (hasOldGear ? expected.OldGear : expected.Gear)
            .Values.Select(gear => gear.Sum(id => content.Config.ArtifactsMap[id].Level))
            .OrderDescending()
            .Take(4)
            .Sum();
    }

    /// <summary>The expected party, but each hero has the weapon of the next hero.</summary>
    public Party CreatePartyWithSwappedWeapons(MissionDTO mission)
    {
        var expected = content.Tables.Battle.Expectations[mission.Id];
        var gear = expected.Gear.Values.ToList();
        var heroes = expected
            .Gear.Keys.Select((hero, index) => CreateHero(hero, expected.Level, GetSwappedGear(index)))
            .ToList();
        return CreateParty(heroes);

        List<string> GetSwappedGear(int index)
        {
            var weapon = gear[(index + 1) % gear.Count].Find(id => GetSlot(id) == ArtifactSlot.MAIN_HAND);
            bool hasFreeHand = !content.Config.ArtifactsMap[weapon].IsTwoHanded;
            return
            [
                weapon,
                .. gear[index]
                    .Where(id => GetSlot(id) != ArtifactSlot.MAIN_HAND)
                    .Where(id => hasFreeHand || GetSlot(id) != ArtifactSlot.OFF_HAND),
            ];
        }

        ArtifactSlot GetSlot(string id) => content.Config.ArtifactsMap[id].Slot;
    }

    /// <summary>Sums the power of the strongest heroes, on which the chance in an automatic battle depends.</summary>
    public static int GetPartyPower(Party party, MissionDTO mission) =>
        party.Heroes.Select(hero => hero.Power).OrderDescending().Take(mission.DeckSizeUnit).Sum();

    /// <summary>Simulates a number of battles, and returns the fraction that the party wins.</summary>
    public float GetWinRate(MissionDTO mission, Party party, int battles) =>
        GetWinRate(
            content.CreateBattlePlan(mission, party with { Limit = mission.DeckSizeUnit }, "trial", seed: 0),
            battles
        );

    public float GetWinRate(TowerMissionClientView floor, Party party, int battles) =>
        GetWinRate(content.CreateBattlePlan(floor, party, "trial", seed: 0), battles);

    /// <summary>
    /// How long a player watches each round of a mission on average. A round that a battle does not reach counts as 0
    /// seconds.
    /// </summary>
    public List<TimeSpan> GetAverageRoundDurations(MissionDTO mission, Party party, int battles)
    {
        var plan = content.CreateBattlePlan(mission, party with { Limit = mission.DeckSizeUnit }, "trial", seed: 0);
        var stepsByRound = new int[plan.Rounds.Count];
        for (int seed = 0; seed < battles; seed++)
            Simulate(plan with { Seed = seed }, onStep: battle => stepsByRound[battle.Round]++);
        return [.. stepsByRound.Select(steps => TimeSpan.FromSeconds((double)steps / battles / Fight.StepsPerSecond))];
    }

    float GetWinRate(BattlePlan plan, int battles) =>
        Enumerable
            .Range(0, battles)
            .Average(seed => Simulate(plan with { Seed = seed }).Winner == BattleTeamEnum.TEAM_ONE ? 1f : 0);

    /// <summary>How long a player watches a battle.</summary>
    public static TimeSpan GetDuration(Battle battle) => TimeSpan.FromSeconds(battle.StepId) / Fight.StepsPerSecond;

    /// <summary>Simulates a battle to its end, and reports each step.</summary>
    public Battle Simulate(BattlePlan plan, Action<Battle> onStep = null) =>
        new Battle(plan, content.Tables.Battle).RunToEnd(onStep);

    public Fighter CreateHero(string id, int level, List<string> itemIds)
    {
        var hero = Json.Copy(_newPlayer.Deck.Find(one => one.TemplateId == id));
        var gear = itemIds.ConvertAll(template => new InventoryItemDto
        {
            Id = template,
            TemplateId = template,
            Types = ItemType.ITEM,
        });
        hero.Level = level;
        hero.Star = content.Tables.HeroStars.Find(star => star.MaxLevel >= level).Star;
        HeroRules.UpdateHero(hero, gear, content.Tables, content.Config);
        return content.CreateFighter(hero, gear);
    }
}
