/*
 * Writes clan bosses and their chests to the server tables, and what the client shows of them to
 * its configs. Each boss is handled for both sides at once. The chests are read twice: first in
 * table order, with checks on their numbering and wounds, and then rotated for the client. With
 * three chests the client gets 3, 1, 2, so level 3 gives index 0 and finds the third chest.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Protocol;

/// <summary>Builds the bosses that clans fight, and the chests that the clans fill by it.</summary>
static class ClanBosses
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["clan-bosses"])
        {
            // Id is the monster that the column "boss" refers to, not the id of this row, which
            // the client gets as VisualId.
            game.Server.ClanBoss.Bosses.Add(
                new()
                {
                    Id = row.Reference("boss", "monsters"),
                    Arena = row.Reference("arena", "arenas"),
                    Level = row.Number("level", 1),
                    Power = row.Number("power"),
                    Seconds = row.Seconds("stays"),
                    Price = row.Amounts("takes"),
                }
            );
            if (row.Seconds("stays") == 0)
                row.Complain("He should stay for some time.");
            game.Show(
                "ClanBossesConfig",
                "Bosses",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                }
            );
        }

        // Holds the wounds of the chest before the current one; 0 makes the first chest need a
        // positive number.
        int before = 0;
        foreach (var (index, row) in tables["clan-chests"].Index())
        {
            var chest = new ClanChestTemplate { Wounds = row.Number("wounds"), Loot = Missions.Loot(row, game) };
            // The ids must run 1, 2, 3 in table order, one more than the index.
            if (row.Id != $"{index + 1}")
                row.Complain($"This should be chest {index + 1}.");
            // The wounds must strictly rise, so a chest with the same number as its predecessor is
            // reported.
            if (chest.Wounds <= before)
                row.Complain($"It should take more than {before} wounds.");
            before = chest.Wounds;
            game.Server.ClanBoss.Chests.Add(chest);
        }
        // The client uses the level modulo the length of the list as the index, so the last chest must come first.
        foreach (var row in tables["clan-chests"].TakeLast(1).Concat(tables["clan-chests"].SkipLast(1)))
            game.Show(
                "ClansBossChestsConfig",
                "Chests",
                new { Icon = row.Icon, Color = LookBook.Paints(row, "metal").FirstOrDefault().ToString() }
            );
    }
}
