namespace Korvo.Tests.UI;

using Korvo.ContentBuilder;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows every sample of content/ui/samples and saves its picture for people to look at.</summary>
[Collection(nameof(OneClient))]
public sealed class PictureTests : IDisposable
{
    static readonly string Content = Program.FindSources();
    static readonly string Pictures = Path.Combine(Content, "../artifacts/pictures");

    readonly List<string> _faults = [];

    public static TheoryData<string> Samples => [.. Directory.GetFiles(Path.Combine(Content, "ui/samples"), "*.xml").Select(Path.GetFileNameWithoutExtension).Order()];

    [Theory]
    [MemberData(nameof(Samples))]
    public void A_sample_is_complete(string name) => Show(name, 1280, 720);

    [Theory]
    [InlineData(2560, 1440, "en")]
    [InlineData(1024, 768, "ru")]
    [InlineData(1280, 720, "ko")]
    public void Screens_suit_other_windows_and_languages(int width, int height, string language)
    {
        foreach (string name in new[] { "Town", "Craft", "Heroes" }) Show(name, width, height, language);
    }

    void Show(string name, int width, int height, string language = null)
    {
        using var picture = new UiPicture(width, height);
        using var game = new Game(picture);
        Faults.Reported += (e, during) => _faults.Add($"{during}: {e.Message}");
        ReadTexts(language ?? "en");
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
        foreach (var text in sample.GetDown<LocalizationTextComponent>())
            if (Localization.Text(text.GetKey()).EndsWith(" null")) text.Get<UniversalTextComponent>().SetText(text.GetKey()); // Samples may say what they show.
        Act(sample);
        for (int i = 0; i < 3; i++) game.Step(TimeSpan.FromSeconds(0.016));
        picture.Save(Path.Combine(Pictures, language == null ? $"{name}.png" : $"{name} {language} {width}.png"), Color.Parse("6F8F5A"));
        Assert.Empty(_faults);
    }

    static void ReadTexts(string language)
    {
        string Table(string language) => Json.Write(new
        {
            Dict = Directory.GetFiles(Path.Combine(Content, "texts", language)).Append(Path.Combine(Content, $"ui/samples/{language}.txt"))
                .SelectMany(File.ReadAllLines).Select(line => line.Split(" = ", 2)).Where(pair => pair.Length == 2).Select(pair => new { Key = pair[0], Value = pair[1] }),
        });
        Localization.UpdateLocale("", Table("en"), Table(language));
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

    public void Dispose() => Localization.Reset();
}
