/*
 * Fills game.Server.Chat from two tables in table order: channels become chat channels, and gossip
 * becomes what bots say on a given trigger. Row ids double as the stems of text keys, so ids and
 * texts have to be renamed together.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Protocol;

/// <summary>Builds the public channels, and the lines that bots write there.</summary>
static class ChatBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["channels"])
        {
            // The channel entry holds no text, so the returned value is not kept.
            row.RequireText("chat_channel_" + row.Id);
            game.Server.Chat.Channels.Add(
                new()
                {
                    Id = row.Id,
                    Language = row.GetText("language"),
                    Pause = row.GetSeconds("pause"),
                }
            );
        }
        foreach (var row in tables["gossip"])
        {
            var when = row.GetEnum<BotConversationTrigger>("when");
            // Words stays null for triggers other than Greeted and Asked. Line keys start at 1:
            // the row "rain" with 2 lines needs rain.1 and rain.2, while 0 gives an empty list.
            game.Server.Chat.Gossip.Add(
                new()
                {
                    Id = row.Id,
                    When = when,
                    Words = when is BotConversationTrigger.Greeted or BotConversationTrigger.Asked
                        ? row.RequireText(row.Id + ".words")
                        : null,
                    Lines =
                    [
                        .. Enumerable.Range(1, row.GetInt("lines")).Select(line => row.RequireText($"{row.Id}.{line}")),
                    ],
                }
            );
        }
    }
}
