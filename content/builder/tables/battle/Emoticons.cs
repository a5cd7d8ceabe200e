/*
 * Adds the id of each emoticon to the server's battle data and a matching row to the client's
 * config.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the emoticons that players can send in a battle.</summary>
static class Emoticons
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // SortOrder is the row's index, so the first row of the table gets 0.
        foreach (var (place, row) in tables["emoticons"].Index())
        {
            game.Server.Battle.Emoticons.Add(row.Id);
            game.Show(
                "EmoticonsConfig",
                "Emoticons",
                new
                {
                    row.Id,
                    Icon = row.Drawn(row.Id),
                    AnimatedTemplate = row.Made(row.Id + "-moves", "ui/battle/emoticons"),
                    SortOrder = place,
                }
            );
        }
    }
}
