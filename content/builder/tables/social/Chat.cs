/*
 * Fills game.Server.Chat from two tables in table order: a channel for each row of channels, and a
 * gossip entry for each row of gossip. Text keys are made from row ids, so renaming a row changes
 * the keys it asks for.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Protocol;

/// <summary>Builds the public channels, and the lines that bots write there.</summary>
static class Chat
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["channels"])
        {
            // The result is dropped; the call is made for its effect on the channel's text key.
            row.Key("chat_channel_" + row.Id);
            game.Server.Chat.Channels.Add(
                new()
                {
                    Id = row.Id,
                    Language = row.Text("language"),
                    Pause = row.Seconds("pause"),
                }
            );
        }
        foreach (var row in tables["gossip"])
        {
            var when = row.One<GossipOccasion>("when");
            // Words is null unless the occasion is Greeted or Asked. Lines count from 1, so the
            // row "hello" with 3 lines asks for hello.1, hello.2 and hello.3.
            game.Server.Chat.Gossip.Add(
                new()
                {
                    Id = row.Id,
                    When = when,
                    Words = when is GossipOccasion.Greeted or GossipOccasion.Asked ? row.Key(row.Id + ".words") : null,
                    Lines = [.. Enumerable.Range(1, row.Number("lines")).Select(line => row.Key($"{row.Id}.{line}"))],
                }
            );
        }
    }
}
