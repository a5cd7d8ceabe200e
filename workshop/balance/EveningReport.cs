namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// The state of a simulated player after an evening of play. The numbers of crafts, battles and coins are only those of
/// this evening.
/// </summary>
/// <param name="Power">The total power of the strongest heroes, as many as can fight together.</param>
/// <param name="Mastered">The number of recipes at their highest mastery.</param>
/// <param name="Perfected">The number of heroes at the highest possible level.</param>
/// <param name="Rewards">The quests whose rewards the player has collected.</param>
/// <param name="News">The buildings, recipes, heroes and story victories that are new since the last evening.</param>
/// <param name="Lacked">The resources that the player was still missing at the end.</param>
public sealed record EveningReport(
    int Day,
    string Mission,
    int Level,
    int TownHall,
    long Power,
    int Crafts,
    int Battles,
    long Coins,
    int Mastered,
    int Perfected,
    int BuildingsToRaise,
    int LessonsToLearn,
    List<string> Rewards,
    List<string> News,
    string Lacked
)
{
    /// <summary>The statistic on the server that counts mastered recipes.</summary>
    internal const string MasteredRecipes = "mastered";

    const int MostLacked = 4;

    internal static EveningReport Create(
        Turn turn,
        int day,
        string mission,
        int crafts,
        int battles,
        long coins,
        List<string> rewards,
        HashSet<string> knownPossessions,
        TownPlanner.Report lastPlan
    )
    {
        var me = turn.Account;
        var config = turn.Config;
        int heroes = me.Limits.BattleHeroLimit;
        return new(
            day,
            mission,
            me.Info.Level,
            config.GetHouseConfig(me.FindHouse(HousesConst.TOWN_HALL_HOUSE).ID).Level,
            me.Heroes.FindAll(hero => hero.IsAvailable)
                .Select(hero => (long)hero.Rating)
                .OrderDescending()
                .Take(heroes)
                .Sum(),
            crafts,
            battles,
            coins,
            config
                .CraftRecipes.Select(recipe => recipe.TemplateId)
                .Distinct()
                .Count(recipe => CountCraftsToMaster(config, me, recipe) == 0),
            me.Heroes.Count(hero =>
                hero is { IsAvailable: true, IsMaxLevel: true } && hero.UpgradeStarPrice.Count == 0
            ),
            config.HouseUpgrades.Count(level => level.Level > (me.GetHouseLevel(level.Type) ?? 0)),
            config.TechnologyTemplate.Count(step => step.Level > (me.GetTechnologyLevel(step.Id) ?? 0)),
            rewards,
            [
                .. GetPossessions(me)
                    .Concat(turn.Content.Rules.Battle.Expectations.Keys.Where(HasWon))
                    .Where(knownPossessions.Add),
            ],
            string.Join(' ', lastPlan.Missing.Where(thing => config.GetCurrencyConfig(thing) != null).Take(MostLacked))
        );

        bool HasWon(string won) => me.GetMissionState(won) == MissionState.Complete;
    }

    /// <summary>The player's building levels, recipes and heroes. He never loses any of them.</summary>
    internal static IEnumerable<string> GetPossessions(Account account) =>
        [
            .. account.Houses.Select(house => house.ID),
            .. account.Recipes.Select(recipe => recipe.TemplateId),
            .. account.Heroes.FindAll(hero => hero.IsAvailable).Select(hero => hero.TemplateId),
        ];

    /// <summary>The number of crafts left until a recipe is mastered; <c>long.MaxValue</c> if it cannot be.</summary>
    internal static long CountCraftsToMaster(DynamicConfig config, Account account, string recipe) =>
        config.GetMasterySteps(recipe) is [.., var last]
            ? Math.Max(last.UpgradeData.MaxProgress - account.GetCraftCount(recipe), 0)
            : long.MaxValue;
}
