namespace Korvo.ContentBuilder.Models;

/// <summary>Paints the chests that the shop sells from the models that open later.</summary>
public sealed class ChestPicturesStep : IContentStep
{
    public IReadOnlyList<string> Sources => [];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var (address, png) in ChestModels.Pictures())
            output.Add($"models/chests/{address}.png", png);
    }
}
