namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the limits for friends and duels.</summary>
static class FriendBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        game.Server.Friends = new()
        {
            Friends = Rule("friends"),
            Requests = Rule("requests"),
            Blocked = Rule("blocked"),
            SecondsToAnswerDuel = Rule("seconds to answer a duel"),
        };

        int Rule(string name) => tables.GetRow("friends", name).GetInt("value");
    }
}
