namespace Korvo.Tests.UI;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.Engine;

/// <summary>Windows and pictures as they stand in content/, without a build; only the binding assets are made from them.</summary>
static class SourceContent
{
    public static readonly string Folder = Program.FindSources();

    static readonly Lazy<string> Bindings = new(() =>
    {
        string folder = Path.Combine(Folder, "../artifacts/bindings");
        var output = new ContentOutput();
        var step = new BindingStep();
        step.Build([.. Directory.GetFiles(Path.Combine(Folder, "ui"), "*", SearchOption.AllDirectories)
            .Select(f => new SourceFile(Path.GetRelativePath(Folder, f).Replace('\\', '/'), f)).Where(f => f.Path.EndsWith(".xml") || f.Path.EndsWith("cache.txt"))], output);
        Directory.CreateDirectory(folder);
        foreach (var (path, bytes) in output.Files.Where(f => f.Key.EndsWith(".json"))) File.WriteAllBytes(Path.Combine(folder, Path.GetFileName(path)), bytes);
        return folder;
    });

    public static IContentProvider Provider => new FolderProvider(Path.Combine(Folder, "ui"), Bindings.Value);
}
