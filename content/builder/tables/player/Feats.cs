/*
 * Reads the account rewards from "economy", then builds the statistics, achievements and links in
 * three separate passes. The first two passes write a server entry and a client row with the same
 * id, and the last adds to the game config only. The passes do not use each other's results.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the statistics and achievements of players, and the links to the game's web pages.</summary>
static class Feats
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var feats = game.Server.Feats;
        feats.LinkReward = tables.Row("economy", "linking an account").Amounts("value");
        // The fallback of int.MaxValue stands for no limit: a guest would have to reach that level
        // before having to link an account.
        feats.RegistrationLevel = tables
            .Row("economy", "the level from which a guest has to link an account")
            .Number("value", int.MaxValue);
        feats.DownloadReward = tables.Row("economy", "downloading everything").Amounts("value");

        // Rows without an icon are skipped for the server as well as for the client, so adding an
        // icon to a row also puts its statistic on the server's list.
        foreach (var row in tables.ById("statistics").Values.Where(row => row.Text("icon") != null))
        {
            feats.Statistics.Add(row.Id);
            game.Show(
                "StatisticsConfig",
                "Items",
                new
                {
                    row.Id,
                    Description = row.Key($"statistic.{row.Id}"),
                    Icon = row.Icon,
                }
            );
        }
        foreach (var row in tables.ById("achievements").Values)
        {
            // The statistic is looked up in the table, not in the filtered list above, so a goal
            // may count one that has no icon.
            feats.Achievements.Add(
                new()
                {
                    Id = row.Id,
                    Statistic = row.Reference("counts", "statistics"),
                    Goal = row.Number("goal"),
                    Reward = row.Amounts("reward"),
                }
            );
            // One picture fills both icon fields, so the two states do not differ by picture.
            string picture = row.Icon;
            game.Show(
                "AchievementsConfig",
                "Achievements",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    IconEnabled = picture,
                    IconDisabled = picture,
                }
            );
        }
        foreach (var row in tables.ById("links").Values)
        {
            // The news have a separate button and no entry in the list, so they need no text.
            if (row.Text("reward") != null)
                row.Key(row.Id);
            game.Config.SocialMedia.Add(
                new()
                {
                    Id = row.Id,
                    Icon = row.Icon,
                    GroupId = row.Group,
                    Url = row.Text("page"),
                    Reward = row.Amounts("reward"),
                }
            );
        }
    }
}
