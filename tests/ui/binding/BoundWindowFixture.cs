namespace Korvo.Tests.UI;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// The base of tests with one window, which the content builder processes like the game's own windows. Data paths start
/// at "Test", which is the test itself.
/// </summary>
public abstract class BoundWindowFixture : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-window-").FullName;

    protected InterfaceFixture Fixture { get; private set; }
    protected SceneObject Window { get; private set; }

    /// <param name="content">The elements in the window.</param>
    /// <param name="files">Other templates and pictures.</param>
    protected void OpenWindow(string content, params (string Name, string Text)[] files)
    {
        (string Name, string Text)[] all =
        [
            ("Window.xml", $"<Object is='ContextDataViewModel'>{content}</Object>"),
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

        UiTheme.Load();
        Fixture = new(new FolderProvider(_folder), null, new TestSource("Test", this));
        Window = Fixture.ShowTemplate("Window");
    }

    /// <summary>The game's own widgets, for windows that use them.</summary>
    protected static (string Name, string Text)[] Widgets =>
        [
            .. Directory
                .GetFiles(Path.Combine(SourceContent.Folder, "ui/widgets"), "*.xml", SearchOption.AllDirectories)
                .Where(file => Path.GetFileName(file) != "Window.xml")
                .Select(file => (Path.GetFileName(file), File.ReadAllText(file))),
        ];

    protected T GetPart<T>(string name)
        where T : class => Window.FindDescendant(name).GetComponent<T>();

    /// <summary>Lets the window read all its values again.</summary>
    protected void UpdateWindow(int frames = 4)
    {
        Window.GetComponent<ContextDataViewModel>().ExecuteUpdate();
        Fixture.Step(frames);
    }

    public void Dispose()
    {
        Fixture.Dispose();
        Directory.Delete(_folder, true);
        Assert.Empty(Fixture.Faults);
    }
}
