/*
 * Makes a client mission and a server entry from each row of "floors", with both joined by the
 * same id. The rows must be in climbing order without gaps, as the position of a row is checked
 * against its floor number.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds the floors of the tower. Each is a battle with one round.</summary>
static class Tower
{
    /// <summary>The screen has space for two rows of three enemies.</summary>
    const int MostEnemies = 6;

    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var (index, row) in tables["floors"].Index())
        {
            // Enemies without a "level" are built at level 1.
            var floor = new TowerMissionClientView
            {
                Id = "tower_" + row.Id,
                Level = row.Number("floor"),
                isBoss = row.Yes("boss"),
                NumberOfRounds = 1,
                Enemies = LineUps.Enemies(row, row.Text("enemies", ""), row.Number("level", 1), game),
                Price = [ItemType.COIN.Of("food", row.Number("food"))],
                PossibleItems = Missions.Loot(row, game),
            };
            // The index starts at 0, so the third row has to be floor 3; a gap, a repeat or a
            // swapped row shows up here.
            if (floor.Level != index + 1)
                row.Complain($"This should be floor {index + 1}.");
            if (floor.Enemies.Count is 0 or > MostEnemies)
                row.Complain($"There can be 1 to {MostEnemies} enemies.");
            // Set after the initializer, because it is worked out from the finished enemies.
            floor.Power = LineUps.Power(floor.Enemies, game);
            game.Config.TowerMissions.Add(floor);
            game.Server.Floors[floor.Id] = new()
            {
                Like = row.Reference("like", "missions"),
                HeroExperience = row.Number("learn"),
            };
        }
    }
}
