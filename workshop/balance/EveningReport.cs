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
/// <param name="MasteredRecipes">The number of recipes at their highest mastery.</param>
/// <param name="MaxLevelHeroes">The number of heroes at the highest possible level.</param>
/// <param name="RewardedQuests">The quests whose rewards the player has collected.</param>
/// <param name="NewPossessions">The buildings, recipes, heroes and story victories that are new since the last evening.</param>
/// <param name="MissingResources">The resources that the player was still missing at the end.</param>
public sealed record EveningReport(
    int Day,
    string Mission,
    int Level,
    int TownHall,
    long Power,
    int Crafts,
    int Battles,
    long Coins,
    int MasteredRecipes,
    int MaxLevelHeroes,
    int BuildingLevelsLeft,
    int TechnologyLevelsLeft,
    List<string> RewardedQuests,
    List<string> NewPossessions,
    string MissingResources
)
{
    /// <summary>The statistic on the server that counts mastered recipes.</summary>
    internal const string MasteryStatistic = "mastered";

    const int MaxListedResources = 4;

    internal static EveningReport Create(
        Turn turn,
        int day,
        string mission,
        int crafts,
        int battles,
        long coins,
        List<string> rewards,
        HashSet<string> knownPossessions,
        TownPlanner.Plan lastPlan
    )
    {
        var account = turn.Account;
        var config = turn.Config;
        int heroes = account.Limits.BattleHeroLimit;
        return new(
            day,
            mission,
            account.Info.Level,
            config.GetHouseConfig(account.FindHouse(HousesConst.TOWN_HALL_HOUSE).ID).Level,
            account
                .Heroes.FindAll(hero => hero.IsAvailable)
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
                .Count(recipe => CountCraftsToMaster(config, account, recipe) == 0),
            account.Heroes.Count(hero =>
                hero is { IsAvailable: true, IsMaxLevel: true } && hero.UpgradeStarPrice.Count == 0
            ),
            config.HouseUpgrades.Count(level => level.Level > (account.GetHouseLevel(level.Type) ?? 0)),
            config.TechnologyTemplate.Count(step => step.Level > (account.GetTechnologyLevel(step.Id) ?? 0)),
            rewards,
            [
                .. GetPossessions(account)
                    .Concat(turn.Content.Tables.Battle.Expectations.Keys.Where(IsMissionComplete))
                    .Where(knownPossessions.Add),
            ],
            string.Join(
                ' ',
                lastPlan.MissingIds.Where(thing => config.GetCurrencyConfig(thing) != null).Take(MaxListedResources)
            )
        );

        bool IsMissionComplete(string missionId) => account.GetMissionState(missionId) == MissionState.Complete;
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
