/*
 * Builds a fresh game.Server.Friends from four named rows of the friends table, so those row names
 * must match the strings here exactly.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the limits for friends and duels.</summary>
static class Friends
{
    public static void Build(TableFolder tables, GameTables game)
    {
        game.Server.Friends = new()
        {
            Friends = Rule("friends"),
            Requests = Rule("requests"),
            Blocked = Rule("blocked"),
            SecondsToAnswerDuel = Rule("seconds to answer a duel"),
        };

        int Rule(string name) => tables.Row("friends", name).Number("value");
    }
}
