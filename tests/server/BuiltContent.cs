namespace Korvo.Tests.Server;

using Korvo.ContentBuilder;
using Korvo.LocalServer;

/// <summary>The game's real content, built when a test first needs it and kept for the next run.</summary>
public static class BuiltContent
{
    static readonly Lazy<string> Folder = new(() =>
    {
        string sources = ContentBuilder.Program.FindSources(), output = Path.GetFullPath("../artifacts/content", sources);
        new Builder(sources, output).Build();
        return output;
    });

    static readonly Lazy<GameContent> Loaded = new(() => GameContent.Load(Path.Combine(Folder.Value, "server")));

    public static GameContent Game => Loaded.Value;
}
