namespace Korvo.Bench;

using System.Text;
using Korvo.ContentBuilder.Tables;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Measures reading the full state of a late-game player, compared with only scanning its JSON.</summary>
static class PlayerRecordBench
{
    public static void Run()
    {
        var player = LatePlayer.CreatePlayerRecord(
            TablesStep.BuildTables(ContentBuilder.Program.FindContentFolder()).Game
        );
        var text = Json.Write(player);
        var bytes = Encoding.UTF8.GetBytes(text);
        var push = Json.Write(SimpleBytesModel.Pack(player));
        Console.WriteLine(
            $"  {player.Inventory.Count} items, {player.Deck.Count} heroes: {bytes.Length / 1024} KB of JSON, {push.Length / 1024} KB as a push"
        );
        Measure.Compare(
            60,
            ("read all tokens", () => Measure.ReadAllTokens(bytes)),
            ("read the record", () => Json.Read<PlayerDTO>(text)),
            ("unpack the push and read the record", () => SimpleBytesModel.Unpack<PlayerDTO>(push)),
            ("write the record", () => Json.Write(player))
        );
    }
}
