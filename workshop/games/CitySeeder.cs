/*
 * Grants buildings, workers and technologies as items. The middle game gets a fixed selection,
 * while the late game takes its amounts from the configuration.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

sealed class CitySeeder : ISeeder
{
    /// <summary>Before all others, because the buildings set the limits for everything else.</summary>
    public int Order => -1;

    public void SeedMiddleGame(Turn turn)
    {
        // The town hall gets level 3, the other types level 2.
        UpgradeBuildings(turn, type => type == "house_townhall" ? 3 : 2);
        turn.Grant(turn.Config.WorkerTemplate.Take(4).Select(worker => ItemType.WORK.Of(worker.Id)));
        turn.Grant(ItemType.TECH.Of("tech_heavy_armor"), ItemType.TECH.Of("tech_merge"));
    }

    public void SeedLateGame(Turn turn)
    {
        // Takes the highest level listed for each type: rows with levels 1, 2 and 3 give 3.
        UpgradeBuildings(
            turn,
            type => turn.Config.HouseUpgrades.Where(level => level.Type == type).Max(level => level.Level)
        );
        turn.Grant(turn.Config.WorkerTemplate.Select(worker => ItemType.WORK.Of(worker.Id)));
        turn.Grant(turn.Config.TechnologyTemplate.Select(step => ItemType.TECH.Of(step.Id, step.Level)));
    }

    /// <summary>
    /// A type can have several rows in HouseUpgrades, one for each level, so Distinct keeps it to a
    /// single grant.
    /// </summary>
    static void UpgradeBuildings(Turn turn, Func<string, int> getLevel) =>
        turn.Grant(
            turn.Config.HouseUpgrades.Select(house => house.Type)
                .Distinct()
                .Select(type => ItemType.BUILD.Of(type, getLevel(type)))
        );
}
