namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Records what the player gets for the first time, the longest gap without anything new, and what is left to get.
/// </summary>
sealed class ProgressLog(Driver game)
{
    readonly HashSet<string> _knownPossessions = [];
    DateTimeOffset _lastProgressTime;
    TimeSpan _longestGap;
    int _newPossessionCount;

    DateTimeOffset Now => game.Pair.Server.Time.Now;

    /// <summary>Reports everything that is new since the last call.</summary>
    public void ReportNewPossessions(Action<string> report)
    {
        var fresh = game.Pair.RunTurn(turn => GetPossessions(turn.Account)).FindAll(_knownPossessions.Add);
        bool isFirstCall = _lastProgressTime == default;
        if (isFirstCall)
        {
            _lastProgressTime = Now; // What the player has at the start is not new.
            return;
        }
        if (fresh.Count == 0)
            return;

        EndGap();
        _newPossessionCount += fresh.Count;
        report($"got {string.Join(' ', fresh)}");
    }

    public void ReportAndReset(Action<string> report)
    {
        EndGap();
        report($"got {_newPossessionCount} new things, the longest gap was {_longestGap:h\\:mm}");
        report($"still to do: {game.Pair.RunTurn(DescribeRemainingGoals)}");
        _newPossessionCount = 0;
        _longestGap = TimeSpan.Zero;
    }

    /// <summary>Starts to measure the current gap again, for example so that it does not include the night.</summary>
    public void ResetGap() => _lastProgressTime = Now;

    /// <summary>Records the length of the current gap, and starts the next one.</summary>
    void EndGap()
    {
        if (Now - _lastProgressTime > _longestGap)
            _longestGap = Now - _lastProgressTime;
        _lastProgressTime = Now;
    }

    static List<string> GetPossessions(Account account) =>
        [
            $"level:{account.Info.Level}",
            .. EveningReport.GetPossessions(account),
            .. account.Inventory.Select(item => item.TemplateId),
        ];

    static string DescribeRemainingGoals(Turn turn)
    {
        var account = turn.Account;
        var config = turn.Config;
        int missions = turn.Content.Tables.Battle.Expectations.Keys.Count(id =>
            account.GetMissionState(id) != MissionState.Complete
        );
        int recipes = config
            .CraftRecipes.Where(recipe => recipe.RecipeType == RecipeTypes.ItemRecipe)
            .DistinctBy(recipe => recipe.TemplateId)
            .Count(recipe => !account.KnowsRecipe(recipe.TemplateId));
        int floors = config.TowerMissions.Count(floor => floor.Level >= account.Info.TowerLevel);
        int heroes = account.Heroes.Count(hero => !hero.IsAvailable);
        int levels = config.HouseUpgrades.Count(level => level.Level > (account.GetHouseLevel(level.Type) ?? 0));
        return $"{missions} missions, {floors} floors, {heroes} heroes, {recipes} recipes, {levels} building levels";
    }
}
