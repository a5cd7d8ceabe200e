/*
 * Fills the server's feats and the matching client tables from the statistics, achievements and
 * links, after reading a few rewards and a level from "economy". Statistics and achievements go to
 * the server and the client under the same ids, while links go into the shared game config alone.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the statistics and achievements of players, and the links to the game's web pages.</summary>
static class AchievementBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        var feats = game.Server.Feats;
        feats.LinkReward = tables.GetRow("economy", "linking an account").GetItems("value");
        // Without a value the level is int.MaxValue, which no ordinary level reaches, so leaving
        // the cell empty in effect turns the demand off.
        feats.RegistrationLevel = tables
            .GetRow("economy", "the level from which a guest has to link an account")
            .GetInt("value", int.MaxValue);
        feats.DownloadReward = tables.GetRow("economy", "downloading everything").GetItems("value");

        // An icon is what makes a statistic visible: rows without one are left out of both the
        // server's list and the client's. Achievements refer to the table itself, so they can
        // still name such a row.
        foreach (var row in tables.GetRowsById("statistics").Values.Where(row => row.GetText("icon") != null))
        {
            feats.Statistics.Add(row.Id);
            game.AddClientRow(
                "StatisticsConfig",
                "Items",
                new
                {
                    row.Id,
                    Description = row.RequireText($"statistic.{row.Id}"),
                    Icon = row.Icon,
                }
            );
        }
        foreach (var row in tables.GetRowsById("achievements").Values)
        {
            feats.Achievements.Add(
                new()
                {
                    Id = row.Id,
                    Statistic = row.GetReference("counts", "statistics"),
                    Goal = row.GetInt("goal"),
                    Reward = row.GetItems("reward"),
                }
            );
            // The client has one field for the enabled icon and one for the disabled icon; both
            // get the same picture.
            string picture = row.Icon;
            game.AddClientRow(
                "AchievementsConfig",
                "Achievements",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    IconEnabled = picture,
                    IconDisabled = picture,
                }
            );
        }
        foreach (var row in tables.GetRowsById("links").Values)
        {
            // The news have a separate button and no entry in the list, so they need no text.
            if (row.GetText("reward") != null)
                row.RequireText(row.Id);
            // Links are added with or without a reward; the reward only decides whether a text is
            // demanded above.
            game.Config.SocialMedia.Add(
                new()
                {
                    Id = row.Id,
                    Icon = row.Icon,
                    GroupId = row.Group,
                    Url = row.GetText("page"),
                    Reward = row.GetItems("reward"),
                }
            );
        }
    }
}
