namespace Korvo.Bench;

using System.Text;
using Korvo.ContentBuilder.Tables;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Measures reading the full state of a late-game player, compared with only scanning its JSON.</summary>
static class PlayerRecord
{
    public static void Run()
    {
        var player = LatePlayer.Record(TablesStep.Read(ContentBuilder.Program.FindSources()).Game);
        var text = Json.Write(player);
        var bytes = Encoding.UTF8.GetBytes(text);
        var push = Json.Write(SimpleBytesModel.Pack(player));
        Console.WriteLine(
            $"  {player.Inventory.Count} items, {player.Deck.Count} heroes: {bytes.Length / 1024} KB of JSON, {push.Length / 1024} KB as a push"
        );
        Measure.SideBySide(
            60,
            ("walk over the bytes", () => Measure.Walk(bytes)),
            ("read the record", () => Json.Read<PlayerDTO>(text)),
            ("unpack the push and read the record", () => SimpleBytesModel.Unpack<PlayerDTO>(push)),
            ("write the record", () => Json.Write(player))
        );
    }
}
