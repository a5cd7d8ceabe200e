/*
 * Goes through "floors" once, and for each row adds a mission to the client's config and an entry
 * to the server's floors. Both use the id "tower_" plus the row's id, so a change to that form has
 * to reach both.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds the floors of the tower. Each is a battle with one round.</summary>
static class TowerBuilder
{
    /// <summary>The screen has space for two rows of three enemies.</summary>
    const int MaxEnemies = 6;

    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var (index, row) in tables["floors"].Index())
        {
            // The floor's number and the level of its enemies are separate columns; the latter
            // falls back to 1.
            var floor = new TowerMissionClientView
            {
                Id = "tower_" + row.Id,
                Level = row.GetInt("floor"),
                isBoss = row.GetBool("boss"),
                NumberOfRounds = 1,
                Enemies = EnemyBuilder.ParseEnemies(row, row.GetText("enemies", ""), row.GetInt("level", 1), game),
                Price = [ItemType.COIN.Of("food", row.GetInt("food"))],
                PossibleItems = MissionBuilder.GetLoot(row, game),
            };
            // Row 0 must be floor 1, row 1 floor 2 and so on, which keeps the list sorted and
            // complete.
            if (floor.Level != index + 1)
                row.ReportError($"This should be floor {index + 1}.");
            // An empty line-up and one of seven are both reported.
            if (floor.Enemies.Count is 0 or > MaxEnemies)
                row.ReportError($"There can be 1 to {MaxEnemies} enemies.");
            // The power depends on the enemies parsed above, so it cannot be set before them.
            floor.Power = EnemyBuilder.GetPower(floor.Enemies, game);
            game.Config.TowerMissions.Add(floor);
            game.Server.Floors[floor.Id] = new()
            {
                Like = row.GetReference("like", "missions"),
                HeroExperience = row.GetInt("learn"),
            };
        }
    }
}
