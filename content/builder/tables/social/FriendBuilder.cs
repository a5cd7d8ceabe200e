/*
 * Replaces game.Server.Friends with a new object whose four limits come from the column "value" of
 * the friends table, where rows are found by name.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the limits for friends and duels.</summary>
static class FriendBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        game.Server.Friends = new()
        {
            Friends = GetRule("friends"),
            Requests = GetRule("requests"),
            Blocked = GetRule("blocked"),
            SecondsToAnswerDuel = GetRule("seconds to answer a duel"),
        };

        int GetRule(string name) => tables.GetRow("friends", name).GetInt("value");
    }
}
