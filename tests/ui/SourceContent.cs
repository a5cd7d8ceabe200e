namespace Korvo.Tests.UI;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.ContentBuilder.Texts;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Reads windows and pictures directly from content/, without a build. Only the binding assets must be built.
/// </summary>
static class SourceContent
{
    public static readonly string Folder = Program.FindContentFolder();

    /// <summary>The folder for pictures that people should look at.</summary>
    public static readonly string Pictures = Path.Combine(Folder, "../artifacts/pictures");

    static readonly Lazy<string> BindingFolder = new(() =>
    {
        // A separate folder for each process, because several of them run tests.
        string folder = Path.Combine(Folder, $"../artifacts/test-logs/bindings-{Environment.ProcessId}");
        var output = new ContentOutput();
        var step = new BindingStep();
        step.Build(
            [
                .. SourceFolder
                    .FindFiles(Folder)
                    .Where(f => step.Sources.Any(pattern => SourceFolder.Matches(pattern, f.Path))),
            ],
            output
        );
        Directory.CreateDirectory(folder);
        foreach (var (path, bytes) in output.Files.Where(f => f.Key.EndsWith(".json")))
            File.WriteAllBytes(Path.Combine(folder, Path.GetFileName(path)), bytes);
        return folder;
    });

    public static IContentProvider Provider =>
        new FolderProvider(Path.Combine(Folder, "ui"), Path.Combine(Folder, "builtin"), BindingFolder.Value);

    /// <summary>The texts of the game, as they are written in the source files.</summary>
    public static IEnumerable<(string Key, string Text)> GetTexts(string language) =>
        SourceFolder
            .FindFiles(Folder)
            .Where(file => file.Path.StartsWith($"texts/{language}/"))
            .SelectMany(TextFile.Read);

    /// <summary>The texts in the form in which the client gets them.</summary>
    public static string CreateTextTable(string language) =>
        Json.Write(new { Dict = GetTexts(language).Select(x => new { x.Key, Value = x.Text }) });

    public static void LoadStyles() => UiTheme.Load(Path.Combine(Folder, "ui"));

    public static void LoadTexts(string language)
    {
        Localization.Init(
            language switch
            {
                "ru" => DeviceLanguage.Russian,
                "ko" => DeviceLanguage.Korean,
                _ => DeviceLanguage.English,
            }
        );
        Localization.UpdateLocale("", CreateTextTable("en"), CreateTextTable(language));
    }
}
