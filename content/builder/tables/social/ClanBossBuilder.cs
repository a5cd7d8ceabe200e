/*
 * Fills game.Server.ClanBoss with bosses and chests, and adds matching client rows. Bosses go to
 * both sides in one pass. Chests take two passes, because the server list keeps the table order
 * while the client list is rotated. The chest rows have to be numbered from 1 and need rising
 * wounds, which the first of those passes checks.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Protocol;

/// <summary>Builds the bosses that clans fight, and the chests that the clans fill by it.</summary>
static class ClanBossBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["clan-bosses"])
        {
            // The server entry takes its Id from the monster named in the column "boss", whereas
            // the client row below uses the id of the table row.
            game.Server.ClanBoss.Bosses.Add(
                new()
                {
                    Id = row.GetReference("boss", "monsters"),
                    Arena = row.GetReference("arena", "arenas"),
                    Level = row.GetInt("level", 1),
                    Power = row.GetInt("power"),
                    Seconds = row.GetSeconds("stays"),
                    Price = row.GetItems("takes"),
                }
            );
            // The boss is already in the server list when this is checked.
            if (row.GetSeconds("stays") == 0)
                row.ReportError("The column \"stays\" needs a time.");
            game.AddClientRow(
                "ClanBossesConfig",
                "Bosses",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                }
            );
        }

        // Starting at 0 means that the first chest needs at least 1 wound.
        int previousWounds = 0;
        foreach (var (index, row) in tables["clan-chests"].Index())
        {
            var chest = new ClanChestTemplate
            {
                Wounds = row.GetInt("wounds"),
                Loot = MissionBuilder.GetLoot(row, game),
            };
            // Index counts from 0 and the ids from 1, so the third row must have the id "3".
            if (row.Id != $"{index + 1}")
                row.ReportError($"This should be chest {index + 1}.");
            // Equal numbers are reported too: after 100 and 250, another 250 fails and 251 passes.
            if (chest.Wounds <= previousWounds)
                row.ReportError($"The number in the column \"wounds\" should be higher than {previousWounds}.");
            // This follows the row just read, so the next chest is compared with its direct
            // predecessor.
            previousWounds = chest.Wounds;
            game.Server.ClanBoss.Chests.Add(chest);
        }
        // The client uses the level modulo the length of the list as the index, so the last chest must come first.
        foreach (var row in tables["clan-chests"].TakeLast(1).Concat(tables["clan-chests"].SkipLast(1)))
            game.AddClientRow(
                "ClansBossChestsConfig",
                "Chests",
                new { Icon = row.Icon, Color = LookCatalog.ReadPaints(row, "metal").FirstOrDefault().ToString() }
            );
    }
}
