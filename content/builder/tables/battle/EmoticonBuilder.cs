/*
 * Registers each emoticon with the battle server by its id, and gives the client a row with its
 * picture, animation and place.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the emoticons that players can send in a battle.</summary>
static class EmoticonBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        // The index from 0 becomes SortOrder, so moving a row changes the order.
        foreach (var (place, row) in tables["emoticons"].Index())
        {
            game.Server.Battle.Emoticons.Add(row.Id);
            game.AddClientRow(
                "EmoticonsConfig",
                "Emoticons",
                new
                {
                    row.Id,
                    Icon = row.RequirePicture(row.Id),
                    AnimatedTemplate = row.RequireContent(row.Id + "-moves", "ui/battle/emoticons"),
                    SortOrder = place,
                }
            );
        }
    }
}
