namespace Korvo.ContentBuilder.Models;

/// <summary>Renders the shop's pictures of chests from the same models that players open later.</summary>
public sealed class ChestPicturesStep : IContentStep
{
    public IReadOnlyList<string> Sources => [];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var (address, png) in ChestModels.RenderPictures())
            output.AddFile($"models/chests/{address}.png", png);
    }
}
