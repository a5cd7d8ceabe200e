namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// What a player has and has yet to get, after an evening of his half hour a day. The numbers of crafts, battles and
/// coins are those of that evening.
/// </summary>
/// <param name="Power">Of the heroes whom he may lead together.</param>
/// <param name="Mastered">The recipes that he can make no better.</param>
/// <param name="Perfected">The heroes at the last of their levels.</param>
/// <param name="Rewards">The quests whose rewards he has taken.</param>
/// <param name="News">The buildings, recipes, heroes and victories of the story that he did not have before.</param>
/// <param name="Lacked">What he worked or waited for in the end.</param>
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
    /// <summary>The line of the statistics that counts them.</summary>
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
        HashSet<string> known,
        TownPlanner.Report last
    )
    {
        var me = turn.Account;
        var config = turn.Config;
        int heroes = me.Limits.BattleHeroLimit;
        return new(
            day,
            mission,
            me.Info.Level,
            config.GetHouseConfig(me.House(HousesConst.TOWN_HALL_HOUSE).ID).Level,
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
            config.HouseUpgrades.Count(level => level.Level > (me.HouseLevel(level.Type) ?? 0)),
            config.TechnologyTemplate.Count(step => step.Level > (me.TechnologyLevel(step.Id) ?? 0)),
            rewards,
            [.. GetPossessions(me).Concat(turn.Content.Rules.Battle.Expectations.Keys.Where(HasWon)).Where(known.Add)],
            string.Join(' ', last.Missing.Where(thing => config.GetCurrencyConfig(thing) != null).Take(MostLacked))
        );

        bool HasWon(string won) => me.StateOf(won) == MissionState.Complete;
    }

    /// <summary>What stays his: each level of a building, his recipes and his heroes.</summary>
    internal static IEnumerable<string> GetPossessions(Account me) =>
        [
            .. me.Houses.Select(house => house.ID),
            .. me.Recipes.Select(recipe => recipe.TemplateId),
            .. me.Heroes.FindAll(hero => hero.IsAvailable).Select(hero => hero.TemplateId),
        ];

    /// <summary>How often he still has to make something until he can make it no better.</summary>
    internal static long CountCraftsToMaster(DynamicConfig config, Account me, string recipe) =>
        config.GetMasterySteps(recipe) is [.., var last]
            ? Math.Max(last.UpgradeData.MaxProgress - me.TimesMade(recipe), 0)
            : long.MaxValue;
}
