namespace Korvo.Tests.UI;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// The base of tests with one window, which the content builder processes like the game's own windows. Data paths start
/// at "Test", which is the test itself.
/// </summary>
public abstract class BoundWindowTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-window-").FullName;

    protected InterfaceStage Stage { get; private set; }
    protected SceneObject Window { get; private set; }

    /// <param name="content">The elements in the window.</param>
    /// <param name="files">Other templates and pictures.</param>
    protected void Open(string inside, params (string Name, string Text)[] files)
    {
        (string Name, string Text)[] all =
        [
            ("Window.xml", $"<Object is='ContextDataViewModel'>{inside}</Object>"),
            ("cache/test.txt", "Pick System.Object"),
            .. files,
        ];
        Directory.CreateDirectory(Path.Combine(_folder, "cache"));
        foreach (var (name, text) in all)
            File.WriteAllText(Path.Combine(_folder, name), text);
        var output = new ContentOutput();
        new BindingStep().Build(
            [
                .. all.Where(f => !f.Name.EndsWith(".svg"))
                    .Select(f => new SourceFile(f.Name, Path.Combine(_folder, f.Name))),
            ],
            output
        );
        foreach (var (path, bytes) in output.Files)
            File.WriteAllBytes(Path.Combine(_folder, Path.GetFileName(path)), bytes);

        Skin.Load();
        Stage = new(new FolderProvider(_folder), null, new TestSource("Test", this));
        Window = Stage.Show("Window");
    }

    /// <summary>The game's own widgets, for windows that use them.</summary>
    protected static (string Name, string Text)[] Widgets =>
        [
            .. Directory
                .GetFiles(Path.Combine(SourceContent.Folder, "ui/widgets"), "*.xml", SearchOption.AllDirectories)
                .Where(file => Path.GetFileName(file) != "Window.xml")
                .Select(file => (Path.GetFileName(file), File.ReadAllText(file))),
        ];

    protected T Part<T>(string name)
        where T : class => Window.FindDescendant(name).GetComponent<T>();

    /// <summary>Lets the window read all its values again.</summary>
    protected void Update(int frames = 4)
    {
        Window.GetComponent<ContextDataViewModel>().ExecuteUpdate();
        Stage.Step(frames);
    }

    public void Dispose()
    {
        Stage.Dispose();
        Directory.Delete(_folder, true);
        Assert.Empty(Stage.Faults);
    }
}
