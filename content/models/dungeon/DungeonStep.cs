namespace Korvo.ContentBuilder.Models;

/// <summary>Makes what the game instantiates for those pieces of the labyrinth that are more than a model.</summary>
public sealed class DungeonStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = [];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (string style in Dungeon.Styles.Keys)
        {
            for (int kind = 1; kind <= DungeonModels.Floors; kind++)
                output.Add($"labyrinth/{style}_cell_{kind}.xml", $"<MazeCell><{style}_floor_{kind}/></MazeCell>");
            // Banks are used on the ways and below them, but candles burn only on the ways.
            output.Add(
                $"labyrinth/{style}_bank_candles.xml",
                $"<{style}_bank><LightHelper at=\"0 0 0\"><dungeon_candles/></LightHelper></{style}_bank>"
            );
        }
    }
}
