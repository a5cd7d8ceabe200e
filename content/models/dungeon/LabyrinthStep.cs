namespace Korvo.ContentBuilder.Models;

/// <summary>Writes the templates of labyrinth pieces that consist of more than one model.</summary>
public sealed class LabyrinthStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = [];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (string style in LabyrinthStyle.All.Keys)
        {
            for (int kind = 1; kind <= LabyrinthModels.FloorVariants; kind++)
                output.AddFile($"labyrinth/{style}_cell_{kind}.xml", $"<MazeCell><{style}_floor_{kind}/></MazeCell>");
            // Only banks on the paths have candles. The same banks are also used below the paths.
            output.AddFile(
                $"labyrinth/{style}_bank_candles.xml",
                $"<{style}_bank><LightHelper at=\"0 0 0\"><dungeon_candles/></LightHelper></{style}_bank>"
            );
        }
    }
}
