namespace Korvo.Tests.UI;

using Korvo.ContentBuilder;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Shows every sample of content/ui/samples and saves its picture for people to look at.</summary>
[Collection(nameof(OneClient))]
public sealed class PictureTests : IDisposable
{
    static readonly string Content = Program.FindSources();
    static readonly string Pictures = Path.Combine(Content, "../artifacts/pictures");

    readonly List<string> _faults = [];

    public static TheoryData<string> Samples => [.. Directory.GetFiles(Path.Combine(Content, "ui/samples")).Select(Path.GetFileNameWithoutExtension).Order()];

    [Theory]
    [MemberData(nameof(Samples))]
    public void A_sample_is_complete(string name) => Show(name, 1280, 720, "");

    void Show(string name, int width, int height, string suffix)
    {
        using var picture = new UiPicture(width, height);
        using var game = new Game(picture);
        Faults.Reported += (e, during) => _faults.Add($"{during}: {e.Message}");
        Localization.DisableLocalization = true; // Samples hold their texts themselves.
        Skin.Load(Path.Combine(Content, "ui"));
        Device.Resize(width, height);
        Game.Project = new Container();
        Game.Project.Bind<GameMessenger>();

        var files = Directory.GetFiles(Path.Combine(Content, "ui"), "*.xml", SearchOption.AllDirectories).ToDictionary(Path.GetFileNameWithoutExtension);
        var library = new TemplateLibrary(new ComponentTypes(typeof(GameMessenger).Assembly),
            n => files.TryGetValue(n, out string file) ? new(Path.GetRelativePath(Content, file), File.ReadAllText(file)) : null);
        var canvas = new SceneObject("Canvas", null, isUi: true);
        canvas.Add<Canvas>();
        var template = library.Get(name);
        Assert.Empty(template.Problems);
        var sample = template.Instantiate(new(canvas.Transform));
        game.Step(TimeSpan.FromSeconds(0.016));
        Act(sample);
        for (int i = 0; i < 3; i++) game.Step(TimeSpan.FromSeconds(0.016));
        picture.Save(Path.Combine(Pictures, $"{name}{suffix}.png"), Color.Parse("6F8F5A"));
        Assert.Empty(_faults);
    }

    /// <summary>Controls named after a state are shown in it.</summary>
    static void Act(SceneObject sample)
    {
        foreach (var control in sample.GetDown<Selectable>())
        {
            if (control.Name.StartsWith("hover")) control.OnPointerEnter(null);
            if (control.Name.StartsWith("pressed")) control.OnPointerDown(null);
            if (control.Name == "focused") UiEvents.Select(control.Object);
        }
    }

    public void Dispose() => Localization.DisableLocalization = false;
}
