namespace Korvo.Tests.UI;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Windows and pictures as they stand in content/, without a build; only the binding assets are made from them.</summary>
static class SourceContent
{
    public static readonly string Folder = Program.FindSources();
    /// <summary>Where tests put what people should look at.</summary>
    public static readonly string Pictures = Path.Combine(Folder, "../artifacts/pictures");

    static readonly Lazy<string> Bindings = new(() =>
    {
        string folder = Path.Combine(Folder, $"../artifacts/test-logs/bindings-{Environment.ProcessId}"); // Tests run in several processes.
        var output = new ContentOutput();
        var step = new BindingStep();
        step.Build([.. SourceFolder.Find(Folder).Where(f => step.Sources.Any(pattern => SourceFolder.Matches(pattern, f.Path)))], output);
        Directory.CreateDirectory(folder);
        foreach (var (path, bytes) in output.Files.Where(f => f.Key.EndsWith(".json"))) File.WriteAllBytes(Path.Combine(folder, Path.GetFileName(path)), bytes);
        return folder;
    });

    public static IContentProvider Provider => new FolderProvider(Path.Combine(Folder, "ui"), Path.Combine(Folder, "builtin"), Bindings.Value);

    /// <summary>Those of the game and of the samples.</summary>
    public static void ReadTexts(string language)
    {
        string Table(string language) => Json.Write(new
        {
            Dict = Directory.GetFiles(Path.Combine(Folder, "texts", language)).Append(Path.Combine(Folder, $"ui/samples/{language}.txt"))
                .SelectMany(File.ReadAllLines).Select(line => line.Split(" = ", 2))
                .Where(pair => pair.Length == 2).Select(pair => new { Key = pair[0], Value = pair[1] }),
        });
        Localization.Init(language switch { "ru" => DeviceLanguage.Russian, "ko" => DeviceLanguage.Korean, _ => DeviceLanguage.English });
        Localization.UpdateLocale("", Table("en"), Table(language));
    }
}
