namespace Korvo.ContentBuilder;

using Korvo.Engine;

/// <summary>
/// Puts the banners of the web platform on the content server: the manifest and the images in each folder below
/// content/banners. SVG images become PNG files.
/// </summary>
public sealed class BannersStep : IContentStep
{
    public IReadOnlyList<string> Sources { get; } = ["banners/*"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var source in sources)
            if (Path.GetExtension(source.Path) == ".svg")
                output.AddFile(
                    $"server/{Path.ChangeExtension(source.Path, ".png")}",
                    Sprite.Load(source.Name, source.ReadBytes()).ToPng()
                );
            else
                output.AddFile("server/" + source.Path, source.ReadBytes());
    }
}
